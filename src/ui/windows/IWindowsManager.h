#pragma once

#include "ui/windows/InputLocker.h"
#include "ui/windows/WindowTypes.h"

#include <concepts>
#include <memory>
#include <type_traits>

namespace ui {

class UiSceneSettings;
using UiSettingsPtr = std::shared_ptr<const UiSceneSettings>;

struct OpenOptions {
    bool IsPopup = false;                                // the window below stays drawn
    std::shared_ptr<IWindowTransition> Transition = {};  // none: the windows' own hide and show
    /// Who opens it may have a form of its own for the game's windows. What isn't there looks as always.
    UiSettingsPtr Windows = {};
};

template <class T>
concept TakesData = requires {
    typename T::OpenData;
};

/// Opens, closes and finds windows by their type:
///   windows.Open<OptionsWindow>({.IsPopup = true});
///   windows.Open<GameWindowController>(gameData);
class IWindowsManager {
public:
    virtual ~IWindowsManager() = default;

    engine::Event<IWindowController&> OpenWindow;
    engine::Event<IWindowController&> WindowClosed;
    engine::Event<QuellScreenOrientation> OrientationChanged;

    virtual QuellScreenOrientation Orientation() const = 0;
    virtual bool IsTablet() const = 0;
    /// Replaces the back key's step back as long as the top window takes input: for its OnSubscribe.
    virtual void SetOnEscape(Callback onEscape) = 0;
    virtual IWindowController* GetTop() const = 0;
    /// What becomes of a press now. The one place that decides it, for fingers and the back key.
    virtual Presses PressesNow() const = 0;
    /// Where windows lie, the top one last. What is seen between two of them lies there, too.
    virtual engine::Node& Ground() = 0;

    /// None when the window has no template; the log says so.
    template <class T>
    T* Open(OpenOptions options = {}) {
        return AsOne<T>(OpenType(WindowTypeOf<T>(), options, {}));
    }
    /// A window that is on top already stays as it is and gets no data. Messages take turns: see InTurn.
    template <TakesData T>
    T* Open(std::type_identity_t<typename T::OpenData> data, OpenOptions options = {}) {
        return AsOne<T>(OpenType(WindowTypeOf<T>(), options, [&data](IWindowController& window) {
            dynamic_cast<IOpen<typename T::OpenData>&>(window).Open(std::move(data));
        }));
    }
    /// The window that comes to the top. None while windows still change places: an impatient player's second
    /// step back doesn't count.
    virtual IWindowController* Back(std::shared_ptr<IWindowTransition> transition = {}) = 0;
    virtual IWindowController* Back(int count, std::shared_ptr<IWindowTransition> transition = {}) = 0;
    template <class T>
    IWindowController* BackToSelectWindow(std::shared_ptr<IWindowTransition> transition = {}) {
        return BackToType(WindowTypeOf<T>(), std::move(transition));
    }
    /// Wherever it stands, and at any time. Whether it was open.
    template <class T>
    bool Close(bool withOpenPrevious = true) {
        return CloseType(WindowTypeOf<T>(), withOpenPrevious);
    }
    virtual bool CloseTopmost(bool withOpenPrevious = true) = 0;
    /// For what follows a window that closes: it runs before the window below takes input, where others would
    /// offer something else.
    virtual void OpenNext(Callback open) = 0;
    template <class T>
    bool IsOpened() const {
        return IsTypeOpened(WindowTypeOf<T>());
    }
    /// The window's controller, made if need be, without opening it.
    template <class T>
    T* GetController() {
        return AsOne<T>(ControllerOf(WindowTypeOf<T>()));
    }
    /// The view for the present orientation.
    template <class V>
    V* GetView() {
        return static_cast<V*>(ViewOf(engine::ClassOf<V>()));
    }

    virtual void AddUiSceneSettings(UiSettingsPtr settings) = 0;
    /// Unloads the windows whose templates came from there.
    virtual void RemoveSceneSettings(const UiSettingsPtr& settings) = 0;
    virtual void Unload() = 0;

    virtual AbstractWindowView* ViewOf(const engine::ComponentClass& type) = 0;

protected:
    using GiveData = std::function<void(IWindowController&)>;
    virtual IWindowController* OpenType(
        const WindowType& type, const OpenOptions& options, const GiveData& give) = 0;
    virtual IWindowController* BackToType(
        const WindowType& type, std::shared_ptr<IWindowTransition> transition) = 0;
    virtual bool CloseType(const WindowType& type, bool withOpenPrevious) = 0;
    virtual bool IsTypeOpened(const WindowType& type) const = 0;
    virtual IWindowController* ControllerOf(const WindowType& type) = 0;

private:
    template <class T>
    static T* AsOne(IWindowController* window) {
        return dynamic_cast<T*>(window);
    }
};

}  // namespace ui
