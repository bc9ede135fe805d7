#pragma once

#include "engine/base/Event.h"
#include "engine/device/RawInput.h"
#include "engine/input/Button.h"
#include "ui/kit/TabBarController.h"
#include "ui/windows/IWindowsManager.h"

#include <optional>

namespace ui {

/// Repeats a press that came a moment too early, as soon as the window on top takes input. The press is the
/// back key, or a tap on a button of this window. It is dropped after a second, or if another window has
/// opened.
class EarlyPresses final : public engine::Tracked {
public:
    explicit EarlyPresses(const IWindowsManager& windows);

    /// Called in each frame. Returns true if the window on top must get the back key now.
    bool Follow(bool isBackPressed);
    bool AreWaiting() const { return _tap || _back; }

private:
    struct Early {
        engine::Ref<IWindowController> Window;
        double Time;
    };
    struct Tap : Early {
        engine::RawPointer Finger;
        engine::Ref<engine::Button> Button;
        // The type of the pressed tab. Tabs keep their place while windows change, so the same tab is pressed
        // in the new window.
        TabBarButtonType Tab = TabBarButtonType::Empty;
        bool IsReleased = false;
    };

    void Hear(const engine::RawPointer& pointer);
    void Begin(const engine::RawPointer& pointer);
    bool IsStillMeant(const Early& press) const;
    engine::Button* ButtonOf(const Tap& tap) const;
    void Do(const Tap& tap) const;

    const IWindowsManager& _windows;
    std::optional<Early> _back;
    std::optional<Tap> _tap;
    engine::RawPointer _latest;  // the finger that came down last
    double _latestTime = -1;
};

}  // namespace ui
