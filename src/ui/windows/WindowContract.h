#pragma once

#include "core/runtime/StatusBarStyle.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Event.h"
#include "engine/scene/Node.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace ui {

class SafeAreaBase;
class UiSceneSettings;
using UiSettingsPtr = std::shared_ptr<const UiSceneSettings>;

using Callback = std::function<void()>;

/// The orientations for which a view was made, as flags. The present orientation of the device is either
/// Portrait or Landscape.
enum class QuellScreenOrientation { Nothing = 0, Portrait = 1, Landscape = 2, Everything = 3 };
engine::InCamelCase Names(QuellScreenOrientation);
constexpr bool Meets(QuellScreenOrientation a, QuellScreenOrientation b) {
    return (static_cast<int>(a) & static_cast<int>(b)) != 0;
}

/// Whether several fingers can be used while the window takes input.
enum class QuellUiMultiTouch { Ignore, Enabled, Disabled };
engine::InCamelCase Names(QuellUiMultiTouch);

/// The options in a window's template.
struct WindowTraits {
    bool IsStatusBar = false;  // shows the device's status bar while the window is on top
    core::StatusBarStyle StatusBar = core::StatusBarStyle::Default;
    bool IsOneOff = false;  // unloads the window when it is closed
    QuellUiMultiTouch MultiTouch = QuellUiMultiTouch::Ignore;
    engine::Ref<SafeAreaBase> SafeArea;

    void Fields(engine::Visitor& visit);
};

/// The animation from one window's root to the other's. It must call back once at its end.
class IWindowTransition {
public:
    virtual ~IWindowTransition() = default;
    virtual void Transition(engine::Node& oldWindow, engine::Node& newWindow, Callback onComplete) = 0;
};

/// A component on a window's root that animates its appearance. It must call `showLogic`, which makes the
/// window visible.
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

/// A window that gets data when it is opened, before it is shown.
template <class Data>
class IOpen {
public:
    using OpenData = Data;
    virtual ~IOpen() = default;
    virtual void Open(Data data) = 0;
};

/// A window that also takes data while it is on top, and shows them later: see `InTurn`.
class ITakesTurns {
public:
    virtual ~ITakesTurns() = default;
    /// Whether the window is open. A window that is covered by a screen is still open.
    virtual bool IsOpen() const = 0;
    /// The templates that were brought with the data: `OpenOptions::Windows`.
    UiSettingsPtr Brought;
};

/// A screen or popup. The manager calls Init once. Each time the window comes to the top, it calls Show, and
/// Subscribe after the animation. When the window leaves, it calls Unsubscribe and Hide. Unload is the last
/// call.
class IWindowController {
public:
    virtual ~IWindowController() = default;

    virtual const WindowTraits& Traits() const = 0;
    virtual std::string ScreenId() const = 0;
    virtual bool IsSubscribed() const = 0;
    virtual bool IsShown() const = 0;
    /// The window's root, which transitions move. Null after it is destroyed.
    virtual engine::Node* GetView() const = 0;

    virtual void Subscribe() = 0;
    virtual void Unsubscribe() = 0;
    /// Hides a window that was just made, because another screen must close first. `Show` makes it visible.
    virtual void Conceal() = 0;
    virtual void Show(bool playAnimation, Callback onComplete) = 0;
    virtual void Hide(bool playAnimation, Callback onComplete) = 0;
    virtual void Unload() = 0;

    /// What the back key does while the window takes input.
    virtual void OnEscape() = 0;
};

/// A function that is called exactly once, even if the animation that should call it is dropped: then it is
/// called in the next frame. With `longest` it is also called after this many seconds, and the log says so.
Callback SureCompletion(Callback onComplete, std::optional<float> longest = {});

}  // namespace ui
