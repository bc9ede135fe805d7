#pragma once

#include "engine/base/Event.h"
#include "engine/device/RawInput.h"
#include "engine/input/Button.h"
#include "ui/kit/TabBarController.h"
#include "ui/windows/IWindowsManager.h"

#include <optional>

namespace ui {

/// Does what the player pressed a moment too early, as soon as the window on top takes it: the back key, or a
/// button that they saw there. It is forgotten when another window has come instead, or after a second.
class EarlyPresses final : public engine::Tracked {
public:
    explicit EarlyPresses(const IWindowsManager& windows);

    /// In each frame. True: the window on top is to hear the back key now.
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
        TabBarButtonType Tab = TabBarButtonType::Empty;  // it stands still while windows change below it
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
    engine::RawPointer _latest;  // finger that came down
    double _latestTime = -1;
};

}  // namespace ui
