#pragma once

#include "ui/windows/WindowTypes.h"

#include <memory>
#include <type_traits>

namespace ui {

class AbstractWindowView;

struct OpenOptions {
    bool IsPopup = false;                                // the window below stays visible
    std::shared_ptr<IWindowTransition> Transition = {};  // null: the windows' own animations
    /// Other templates for the game's windows, from a feature's package. Windows that have no template there
    /// look as usual.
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
    virtual IWindowController* GetTop() const = 0;
    virtual bool IsTopPopup() const = 0;
    /// Whether there is a window below the top one.
    virtual bool HasOneBelow() const = 0;
    /// Whether a press counts at this moment. Presses are ignored while a window moves, and while there is an
    /// InputLocker's lock.
    virtual bool TakesPresses() const = 0;
    /// The node that contains all windows, with the top one last. A thing that must be between two windows is
    /// also on this node.
    virtual engine::Node& Ground() = 0;

    /// Opens a window. Returns null if the window has no template; the log says so.
    template <class T>
    T* Open(OpenOptions options = {}) {
        return AsOne<T>(OpenType(WindowTypeOf<T>(), options, {}));
    }
    /// Opens a window with its data. If the window is already on top, it stays as it is and doesn't get the
    /// data. But popups with rewards and offers show them later: see `InTurn`.
    template <TakesData T>
    T* Open(std::type_identity_t<typename T::OpenData> data, OpenOptions options = {}) {
        return AsOne<T>(OpenType(WindowTypeOf<T>(), options, [&data](IWindowController& window) {
            dynamic_cast<IOpen<typename T::OpenData>&>(window).Open(std::move(data));
        }));
    }
    /// Goes one step back, and returns the window that is on top then. Returns null while windows are still
    /// changing, because then a second step isn't allowed.
    virtual IWindowController* Back(std::shared_ptr<IWindowTransition> transition = {}) = 0;
    virtual IWindowController* Back(int count, std::shared_ptr<IWindowTransition> transition = {}) = 0;
    template <class T>
    IWindowController* BackToSelectWindow(std::shared_ptr<IWindowTransition> transition = {}) {
        return BackToType(WindowTypeOf<T>(), std::move(transition));
    }
    /// Closes all windows above this one. Returns false if it isn't open.
    template <class T>
    bool ReturnTo(std::shared_ptr<IWindowTransition> transition = {}) {
        if (!IsOpened<T>()) return false;
        if (!dynamic_cast<T*>(GetTop())) BackToSelectWindow<T>(std::move(transition));
        return true;
    }
    /// Closes the window, wherever it is and at any time. Returns whether it was open.
    template <class T>
    bool Close(bool withOpenPrevious = true) {
        return CloseType(WindowTypeOf<T>(), withOpenPrevious);
    }
    virtual bool CloseTopmost(bool withOpenPrevious = true) = 0;
    /// Opens the window that follows a closing one. `open` is called before the window below takes input,
    /// which may open something else.
    virtual void OpenNext(Callback open) = 0;
    template <class T>
    bool IsOpened() const {
        return IsTypeOpened(WindowTypeOf<T>());
    }
    /// The window's controller. If the controller doesn't exist, it is made, but the window doesn't open.
    template <class T>
    T* GetController() {
        return AsOne<T>(ControllerOf(WindowTypeOf<T>()));
    }
    /// The window's view for the present orientation.
    template <class V>
    V* GetView() {
        return static_cast<V*>(ViewOf(engine::ClassOf<V>()));
    }

    virtual void AddUiSceneSettings(UiSettingsPtr settings) = 0;
    /// Removes a list of window templates, and unloads the windows that were made from them.
    virtual void RemoveSceneSettings(const UiSettingsPtr& settings) = 0;
    /// Gives a window, or another part that windows need, another template from now on, whoever opens it.
    /// `T` is the component on the template's root. A window that was already made keeps its look until it is
    /// unloaded. Returns false if the scene has no template of its own for this kind of device: a tablet
    /// often shows that for phones.
    template <class T>
    bool ReplaceTemplate(const std::shared_ptr<const engine::Template>& by, bool isTablet) {
        return by && by->Peek<T>() && ReplaceType(engine::ClassOf<T>(), by, isTablet);
    }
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
    virtual bool ReplaceType(const engine::ComponentClass& type,
        const std::shared_ptr<const engine::Template>& by,
        bool isTablet) = 0;

private:
    template <class T>
    static T* AsOne(IWindowController* window) {
        return dynamic_cast<T*>(window);
    }
};

}  // namespace ui
