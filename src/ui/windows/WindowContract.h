#pragma once

#include "core/runtime/StatusBarStyle.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Event.h"
#include "engine/scene/Node.h"

#include <functional>
#include <optional>
#include <string>

namespace ui {

class IWindowsManager;
class SafeAreaBase;

using Callback = std::function<void()>;

/// What a view was made for (flags), or how the screen stands now: then Portrait or Landscape alone.
enum class QuellScreenOrientation { Nothing = 0, Portrait = 1, Landscape = 2, Everything = 3 };
engine::InCamelCase Names(QuellScreenOrientation);
constexpr bool Meets(QuellScreenOrientation a, QuellScreenOrientation b) {
    return (static_cast<int>(a) & static_cast<int>(b)) != 0;
}

/// What a window does to the switch for several fingers while it takes input.
enum class QuellUiMultiTouch { Ignore, Enabled, Disabled };
engine::InCamelCase Names(QuellUiMultiTouch);

/// What a window's template says about it.
struct WindowTraits {
    bool IsStatusBar = false;  // the device's status bar shows while the window is on top
    core::StatusBarStyle StatusBar = core::StatusBarStyle::Default;
    bool IsOneOff = false;  // unloaded when it is closed
    QuellUiMultiTouch MultiTouch = QuellUiMultiTouch::Ignore;
    engine::Ref<SafeAreaBase> SafeArea;

    void Fields(engine::Visitor& visit);
};

/// Animates from one window's root to the other's. It must report its end once.
class IWindowTransition {
public:
    virtual ~IWindowTransition() = default;
    virtual void Transition(engine::Node& oldWindow, engine::Node& newWindow, Callback onComplete) = 0;
};

/// A component on a window's root that shows it: it runs `showLogic`, which makes the window visible, on its
/// way.
class IShowAnimation {
public:
    virtual ~IShowAnimation() = default;
    virtual void PlayShow(Callback showLogic, Callback onComplete) = 0;
};
class IHideAnimation {
public:
    virtual ~IHideAnimation() = default;
    virtual void PlayHide(Callback hideLogic, Callback onComplete) = 0;
};

/// A window that takes data when it is opened, before it is shown.
template <class Data>
class IOpen {
public:
    using OpenData = Data;
    virtual ~IOpen() = default;
    virtual void Open(Data data) = 0;
};

/// A window that is given data also while it is on top, to show it later: see InTurn.
class ITakesTurns {
public:
    virtual ~ITakesTurns() = default;
    /// Also while a screen covers it.
    virtual bool IsOpen() const = 0;
};

/// A screen or popup. The manager initialises it once; then, each time it comes to the top: Show, and
/// Subscribe when it stands; when it leaves: Unsubscribe, Hide. Unload ends it.
class IWindowController {
public:
    virtual ~IWindowController() = default;

    virtual const WindowTraits& Traits() const = 0;
    virtual std::string ScreenId() const = 0;
    virtual bool IsSubscribed() const = 0;
    virtual bool IsShown() const = 0;
    /// The window's root: what transitions move and the stack reorders. None once it is destroyed.
    virtual engine::Node* GetView() const = 0;

    virtual void Subscribe() = 0;
    virtual void Unsubscribe() = 0;
    /// It was just made, but another screen has to go first: nothing of it is seen until `Show`.
    virtual void Conceal() = 0;
    virtual void Show(bool playAnimation, Callback onComplete) = 0;
    virtual void Hide(bool playAnimation, Callback onComplete) = 0;
    virtual void Unload() = 0;
};

/// A completion that runs once, whatever becomes of the animation that was to call it: if all copies are
/// dropped uncalled, it runs with the next frame. With `longest` it also runs after so many seconds, and the
/// log hears of it.
Callback SureCompletion(Callback onComplete, std::optional<float> longest = {});

}  // namespace ui
