#pragma once

#include "core/localization/LocalizationController.h"
#include "engine/scene/Component.h"
#include "ui/windows/EarlyPresses.h"
#include "ui/windows/NavigationStack.h"
#include "ui/windows/UiSceneSettings.h"

#include <map>
#include <memory>
#include <optional>
#include <typeindex>
#include <vector>

namespace ui {

/// The component on the root of a scene's interface through which everybody opens, closes and finds windows.
/// It makes each window at its first use from the scene's templates and keeps it until it is unloaded.
/// The scene's context initialises it; before another scene loads, it is unloaded.
class WindowsManager final : public engine::Component, public IWindowsManager, public IControllersFactory {
public:
    void Fields(engine::Visitor& visit);

    /// Drops all of an earlier initialisation.
    void Initialize(core::LocalizationController* localization);
    bool IsInitialized() const { return _isInitialized; }

    /// For those who follow the windows of every scene. They raise after the manager's own events.
    struct StaticEvents {
        engine::Event<IWindowController&, IWindowsManager&> OpenWindow;
        engine::Event<IWindowController&, IWindowsManager&> WindowClosed;
        engine::Event<QuellScreenOrientation> OrientationChanged;
        /// A window threw while it opened, and is closed again. The player waits for a word.
        engine::Event<IWindowsManager&> OpeningFailed;
    };
    static StaticEvents& Static();

    QuellScreenOrientation Orientation() const override { return _orientation; }
    bool IsTablet() const override;
    void SetOnEscape(Callback onEscape) override { _onEscape = std::move(onEscape); }
    IWindowController* GetTop() const override;
    Presses PressesNow() const override;
    engine::Node& Ground() override { return GetNode(); }
    bool IsTopPopup() const;

    IWindowController* Back(std::shared_ptr<IWindowTransition> transition) override;
    IWindowController* Back(int count, std::shared_ptr<IWindowTransition> transition) override;
    bool CloseTopmost(bool withOpenPrevious) override;
    void OpenNext(Callback open) override;
    void CloseAll();
    void AddUiSceneSettings(UiSettingsPtr settings) override;
    void RemoveSceneSettings(const UiSettingsPtr& settings) override;
    void Unload() override;
    /// A copy of a template that windows make themselves, below the parent. None (and a log line) without
    /// one.
    template <class T>
    T* Make(engine::Node& parent) {
        const auto* found = FindTemplate(engine::ClassOf<T>());
        return found ? engine::Instantiate(*found->Template.Get(), &parent).template Get<T>() : nullptr;
    }

    AbstractWindowView* ViewOf(const engine::ComponentClass& type) override;
    using IWindowsManager::GetController;
    IWindowController* GetController(const WindowType& type, UiSettingsPtr brought) override;
    void UnloadController(IWindowController& controller) override;

    void OnFrame(float dt) override;  // the back key
    double RestsFor() const override;
    void OnResized() override;  // the device turned
    void OnDestroy() override { Unload(); }

protected:
    IWindowController* OpenType(
        const WindowType& type, const OpenOptions& options, const GiveData& give) override;
    IWindowController* BackToType(
        const WindowType& type, std::shared_ptr<IWindowTransition> transition) override;
    bool CloseType(const WindowType& type, bool withOpenPrevious) override;
    bool IsTypeOpened(const WindowType& type) const override;
    IWindowController* ControllerOf(const WindowType& type) override { return GetController(type, {}); }

private:
    struct MadeWindow {
        std::unique_ptr<IWindowController> Own;  // windows that are components belong to the scene
        engine::Ref<IWindowController> Controller;
        const UiSceneSettings* Settings;  // where its template came from
        UiSettingsPtr Brought;            // the same, if whoever opened it had a form of its own for it
    };
    struct MadeView {
        engine::Ref<AbstractWindowView> View;
        std::shared_ptr<const engine::Template> Template;
    };

    const WindowTemplate* FindTemplate(
        const engine::ComponentClass& type, const UiSceneSettings** source = nullptr);
    AbstractWindowView* ViewFrom(const WindowTemplate& found);
    IWindowController* ReportOpened(IWindowController* window);
    static QuellScreenOrientation ScreenOrientation();

    std::vector<UiSettingsPtr> _settings;  // searched in this order
    core::LocalizationController* _localization = nullptr;
    std::map<std::type_index, MadeWindow> _windows;
    std::vector<std::unique_ptr<IWindowController>>
        _ended;  // code-side windows that may still be on the call stack
    std::vector<MadeView> _views;
    std::unique_ptr<NavigationStack> _stack;
    std::optional<EarlyPresses> _early;
    Callback _onEscape;
    QuellScreenOrientation _orientation = QuellScreenOrientation::Portrait;
    bool _isInitialized = false;
};

}  // namespace ui
