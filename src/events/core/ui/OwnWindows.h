#pragma once

#include <memory>

namespace ui {
class UiSceneSettings;
}

namespace events {

class EventContent;

/// An event's package may bring windows in a form of its own, such as its screen or a popup. While this
/// lives, they come before those of its kind and of the game: it spans the call that opens a window.
class OwnWindows {
public:
    explicit OwnWindows(const EventContent& event);
    ~OwnWindows();
    OwnWindows(const OwnWindows&) = delete;
    OwnWindows& operator=(const OwnWindows&) = delete;

    /// For the scenes, before all other windows.
    static std::shared_ptr<const ui::UiSceneSettings> Settings();

private:
    std::shared_ptr<const ui::UiSceneSettings> _before;  // one window may open another
};

}  // namespace events
