#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace services {

/// A screen that `./play --open` can show.
struct ScreenToOpen {
    std::string ScreenId;
    std::function<void()> Open;  // called during the splash, when no other window is open
    double Appears = 1.5;        // seconds until the whole screen has appeared
    /// The id of the window, if it differs from `ScreenId`. A picture is taken after this window has opened.
    std::string WindowId = {};
};

/// Opens the menu first, for screens that are above it.
void OnMainScreen(std::function<void()> open);

/// All screens that `./play --open ID` and `./fletch sheet` can show.
class ScreensToOpen final {
public:
    void Add(ScreenToOpen screen) { _screens.push_back(std::move(screen)); }
    void Remove(std::string_view screenId);
    const ScreenToOpen* Find(std::string_view screenId) const;
    const std::vector<ScreenToOpen>& All() const { return _screens; }

private:
    std::vector<ScreenToOpen> _screens;
};

}  // namespace services
