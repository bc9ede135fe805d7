#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace services {

/// A screen that can be shown without playing up to it.
struct ScreenToOpen {
    std::string ScreenId;
    std::function<void()> Open;  // from the splash, with no other window yet
    double Appears = 1.5;        // seconds until all of it stands
    /// The window's own id, where it has another one: a picture is taken once it has opened.
    std::string WindowId = {};
};

/// For those that lie over the menu.
void OnMainScreen(std::function<void()> open);

/// What `./play --open ID` and the sheet of pictures know.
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
