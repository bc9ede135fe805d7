#pragma once

#include "core/localization/LocalizationController.h"
#include "engine/scene/Component.h"
#include "ui/windows/NavigationStack.h"
#include "ui/windows/UiSceneSettings.h"

#include <map>
#include <memory>
#include <typeindex>
#include <vector>

namespace ui {

/// Opens, closes and finds windows. It is a component on the root of a scene's interface. It makes each
/// window at its first use from the scene's templates, and keeps it until it is unloaded. The scene's context
/// initialises it, and unloads it before another scene loads.
class WindowsManager final : public engine::Component, public IWindowsManager, public IControllersFactory {
public:
    void Fields(engine::Visitor& visit);

    /// Prepares the manager for a scene. Windows from an earlier initialisation are dropped.
    void Initialize(core::LocalizationController* localization);
    bool IsInitialized() const { return _isInitialized; }

    /// Events for code that follows the windows of all scenes. They are raised after the manager's own
    /// events.
    struct StaticEvents {
        engine::Event<IWindowController&, IWindowsManager&> OpenWindow;
        engine::Event<IWindowController&, IWindowsManager&> WindowClosed;
        engine::Event<QuellScreenOrientation> OrientationChanged;
        /// Raised when a window has thrown while it opened, and is closed again. The player should be told.
        engine::Event<IWindowsManager&> OpeningFailed;
    };
    static StaticEvents& Static();

    QuellScreenOrientation Orientation() const override { return _orientation; }
    bool IsTablet() const override;
    IWindowController* GetTop() const override;
    bool TakesPresses() const override;
    engine::Node& Ground() override { return GetNode(); }
    bool IsTopPopup() const override;
    bool HasOneBelow() const override;

    IWindowController* Back(std::shared_ptr<IWindowTransition> transition) override;
    IWindowController* Back(int count, std::shared_ptr<IWindowTransition> transition) override;
    bool CloseTopmost(bool withOpenPrevious) override;
    void OpenNext(Callback open) override;
    void CloseAll();
    void AddUiSceneSettings(UiSettingsPtr settings) override;
    void RemoveSceneSettings(const UiSettingsPtr& settings) override;
    void Unload() override;
    /// Makes a copy of a template that windows need, below the parent. Returns null if there is no such
    /// template; the log says so.
    template <class T>
    T* Make(engine::Node& parent) {
        const auto* found = FindTemplate(engine::ClassOf<T>());
        return found ? engine::Instantiate(found->Shown(), &parent).template Get<T>() : nullptr;
    }

    AbstractWindowView* ViewOf(const engine::ComponentClass& type) override;
    using IWindowsManager::GetController;
    IWindowController* GetController(const WindowType& type, UiSettingsPtr brought) override;
    void UnloadController(IWindowController& controller) override;

    void OnFrame(float dt) override;  // handles the back key
    double RestsFor() const override;
    void OnResized() override;  // called when the device is turned
    void OnDestroy() override { Unload(); }

protected:
    IWindowController* OpenType(
        const WindowType& type, const OpenOptions& options, const GiveData& give) override;
    IWindowController* BackToType(
        const WindowType& type, std::shared_ptr<IWindowTransition> transition) override;
    bool CloseType(const WindowType& type, bool withOpenPrevious) override;
    bool IsTypeOpened(const WindowType& type) const override;
    IWindowController* ControllerOf(const WindowType& type) override { return GetController(type, {}); }
    bool ReplaceType(const engine::ComponentClass& type,
        const std::shared_ptr<const engine::Template>& by,
        bool isTablet) override;

private:
    struct MadeWindow {
        // Owns the controllers that aren't components. A controller that is a component belongs to the scene.
        std::unique_ptr<IWindowController> Own;
        engine::Ref<IWindowController> Controller;
        const WindowType* Type;
        const UiSceneSettings* Settings;  // the list that contains the window's template
        /// The list of templates from OpenOptions. Null if the window's template isn't from there.
        UiSettingsPtr Brought;
    };
    struct MadeView {
        engine::Ref<AbstractWindowView> View;
        // The template in the list. The view may come from the one that `ReplaceTemplate` has set for it.
        std::shared_ptr<const engine::Template> Template;
    };

    const WindowTemplate* FindTemplate(
        const engine::ComponentClass& type, const UiSceneSettings** source = nullptr);
    AbstractWindowView* ViewFrom(const WindowTemplate& found);
    IWindowController* ReportOpened(IWindowController* window);
    static QuellScreenOrientation ScreenOrientation();

    std::vector<UiSettingsPtr> _settings;  // the lists of window templates, searched in this order
    core::LocalizationController* _localization = nullptr;
    std::map<std::type_index, MadeWindow> _windows;
    std::vector<std::unique_ptr<IWindowController>>
        _ended;  // controllers that are destroyed later, because their functions may still be running
    std::vector<MadeView> _views;
    std::unique_ptr<NavigationStack> _stack;
    QuellScreenOrientation _orientation = QuellScreenOrientation::Portrait;
    bool _isInitialized = false;
};

}  // namespace ui
