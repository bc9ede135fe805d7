#include "ui/windows/WindowsManager.h"

#include "core/runtime/ScreenUtils.h"
#include "engine/base/Format.h"
#include "engine/base/Guarded.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/data/Types.h"
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "engine/run/Frame.h"
#include "ui/windows/InputLocker.h"
#include "ui/windows/WindowBase.h"

#include <algorithm>
#include <utility>

namespace ui {

void WindowsManager::Fields(engine::Visitor& visit) {
    VISIT(_settings);
}

WindowsManager::StaticEvents& WindowsManager::Static() {
    return engine::Singleton<StaticEvents>();
}

QuellScreenOrientation WindowsManager::ScreenOrientation() {
    const engine::Vec2 size = engine::Device().Size();
    return size.Y < size.X ? QuellScreenOrientation::Landscape : QuellScreenOrientation::Portrait;
}

void WindowsManager::Initialize(core::LocalizationController* localization) {
    Unload();
    _localization = localization;
    _orientation = ScreenOrientation();
    _stack = std::make_unique<NavigationStack>(*this);
    _stack->WindowClosed = [this](IWindowController& window) {
        WindowClosed.Raise(window);
        Static().WindowClosed.Raise(window, *this);
    };
    _stack->OpeningFailed = [this] { Static().OpeningFailed.Raise(*this); };
    _isInitialized = true;
}

bool WindowsManager::IsTablet() const {
    return core::ScreenUtils::IsTablet();
}

IWindowController* WindowsManager::GetTop() const {
    return _stack ? _stack->GetTop() : nullptr;
}
bool WindowsManager::TakesPresses() const {
    const IWindowController* top = GetTop();
    return !InputLocker::IsLocked() && (!top || top->IsSubscribed());
}
bool WindowsManager::IsTopPopup() const {
    return _stack && _stack->IsTopPopup();
}
bool WindowsManager::HasOneBelow() const {
    return _stack && _stack->HasOneBelow();
}

// ---- Opening, closing and going back

IWindowController* WindowsManager::ReportOpened(IWindowController* window) {
    if (window) {
        OpenWindow.Raise(*window);
        Static().OpenWindow.Raise(*window, *this);
    }
    return window;
}

IWindowController* WindowsManager::OpenType(
    const WindowType& type, const OpenOptions& options, const GiveData& give) {
    if (!_stack) return nullptr;
    return ReportOpened(_stack->Push(type, options, give));
}

IWindowController* WindowsManager::Back(std::shared_ptr<IWindowTransition> transition) {
    if (!_stack || !_stack->HasTop()) return nullptr;
    return ReportOpened(_stack->Pop(std::move(transition), true));
}

IWindowController* WindowsManager::Back(int count, std::shared_ptr<IWindowTransition> transition) {
    if (!_stack || !_stack->HasTop()) return nullptr;
    return ReportOpened(_stack->Pop(count, std::move(transition)));
}

IWindowController* WindowsManager::BackToType(
    const WindowType& type, std::shared_ptr<IWindowTransition> transition) {
    if (!_stack) return nullptr;
    return ReportOpened(_stack->BackToSelectedWindow(type, std::move(transition)));
}

bool WindowsManager::CloseType(const WindowType& type, bool withOpenPrevious) {
    return _stack && _stack->Close(type, withOpenPrevious);
}

bool WindowsManager::CloseTopmost(bool withOpenPrevious) {
    return _stack && _stack->Pop(nullptr, withOpenPrevious) != nullptr;
}

void WindowsManager::OpenNext(Callback open) {
    if (_stack) {
        _stack->OpenNext(std::move(open));
    } else {
        // The scene ends, so no window opens any more. But `open` is still called, because other code may
        // wait for it.
        open();
    }
}

void WindowsManager::CloseAll() {
    if (_stack) _stack->CloseAll();
}

bool WindowsManager::IsTypeOpened(const WindowType& type) const {
    return _stack && _stack->IsOpened(type);
}

// ---- Making and ending windows

const WindowTemplate* WindowsManager::FindTemplate(
    const engine::ComponentClass& type, const UiSceneSettings** source) {
    for (const auto& settings : _settings) {
        const WindowTemplate* found = settings->Find(type, IsTablet(), _orientation);
        if (!found) continue;
        if (source) *source = settings.get();
        return found;
    }
    engine::Log().Error(engine::Format("[QuellUI] No template of type: {0} for orientation: {1}",
        engine::Types().NameOf(type.Type),
        engine::NameOf(_orientation)));
    return nullptr;
}

AbstractWindowView* WindowsManager::ViewOf(const engine::ComponentClass& type) {
    const WindowTemplate* found = nullptr;
    // A window that was opened with other templates keeps to them.
    for (const auto& [name, window] : _windows) {
        if (window.Brought && window.Type->Template == &type)
            found = window.Brought->Find(type, IsTablet(), _orientation);
    }
    if (!found) found = FindTemplate(type);
    return found ? ViewFrom(*found) : nullptr;
}

AbstractWindowView* WindowsManager::ViewFrom(const WindowTemplate& found) {
    std::erase_if(_views, [](const MadeView& made) { return !made.View; });
    for (const MadeView& made : _views) {
        if (made.Template == found.Template.Get()) return made.View.Get();
    }
    engine::Node& node = engine::Instantiate(found.Shown(), &GetNode());
    auto* view = node.Get<AbstractWindowView>();
    _views.push_back({view, found.Template.Get()});
    return view;
}

IWindowController* WindowsManager::GetController(const WindowType& type, UiSettingsPtr brought) {
    const WindowTemplate* found = brought ? brought->Find(*type.Template, IsTablet(), _orientation) : nullptr;
    if (!found) brought = nullptr;
    if (const auto made = _windows.find(type.Type); made != _windows.end()) {
        IWindowController* controller = made->second.Controller.Get();
        const bool isThere = controller && controller->GetView();
        const bool isOpen = isThere && (controller->IsShown() || IsTypeOpened(type));
        if (isOpen || (isThere && made->second.Brought == brought)) return controller;
        if (isThere) {
            UnloadController(*controller);
        } else {
            // The window's object was destroyed from outside. A controller without a view can't show anything
            // any more.
            if (made->second.Own) _ended.push_back(std::move(made->second.Own));
            _windows.erase(made);
        }
    }
    const UiSceneSettings* source = brought.get();
    if (!found) found = FindTemplate(*type.Template, &source);
    if (!found) return nullptr;
    AbstractWindowView& view = *ViewFrom(*found);
    std::unique_ptr<IWindowController> own = type.Make ? type.Make() : nullptr;
    auto& window = dynamic_cast<WindowBase&>(own ? *own : dynamic_cast<IWindowController&>(view));
    _windows.emplace(type.Type, MadeWindow{std::move(own), window, &type, source, std::move(brought)});
    if (engine::Guarded("a window that begins", [&] { window.Init(*this, view, _localization); }))
        return &window;
    UnloadController(window);
    Static().OpeningFailed.Raise(*this);
    return nullptr;
}

void WindowsManager::UnloadController(IWindowController& controller) {
    const auto made = std::ranges::find_if(
        _windows, [&](const auto& entry) { return entry.second.Controller == &controller; });
    if (made != _windows.end()) {
        if (made->second.Own) _ended.push_back(std::move(made->second.Own));
        _windows.erase(made);
    }
    controller.Unload();
}

void WindowsManager::AddUiSceneSettings(UiSettingsPtr settings) {
    if (!settings || std::ranges::find(_settings, settings) != _settings.end()) return;
    _settings.push_back(std::move(settings));
}

bool WindowsManager::ReplaceType(
    const engine::ComponentClass& type, const std::shared_ptr<const engine::Template>& by, bool isTablet) {
    bool isReplaced = false;
    for (const auto& settings : _settings) isReplaced |= settings->Replace(type, by, isTablet);
    return isReplaced;
}

void WindowsManager::RemoveSceneSettings(const UiSettingsPtr& settings) {
    if (std::erase(_settings, settings) == 0) return;
    std::vector<engine::Ref<IWindowController>> theirs;
    for (const auto& [type, window] : _windows) {
        if (window.Settings == settings.get()) theirs.push_back(window.Controller);
    }
    const bool hadTop = GetTop() != nullptr;
    for (const auto& controller : theirs) {
        if (IWindowController* window = controller.Get()) _stack->Unload(*window);
        if (IWindowController* window = controller.Get()) UnloadController(*window);
    }
    // Another window may become visible or take input now.
    if (hadTop) _stack->ShowUppermost();
}

void WindowsManager::Unload() {
    // The list of windows is taken away first. So code that is called at a window's end can't open another
    // window.
    auto stack = std::move(_stack);
    if (stack) stack->Unload();
    std::vector<engine::Ref<IWindowController>> all;
    for (const auto& [type, window] : _windows) all.push_back(window.Controller);
    for (const auto& controller : all) {
        if (IWindowController* window = controller.Get()) UnloadController(*window);
    }
    for (const MadeView& made : std::exchange(_views, {})) {
        if (AbstractWindowView* view = made.View.Get()) engine::Destroy(view->GetNode());
    }
    _windows.clear();
    _stack = std::move(stack);
}

// ---- Each frame, the back key and turns of the device

void WindowsManager::OnFrame(float) {
    _ended.clear();
    if (!_isInitialized) return;
    IWindowController* top = GetTop();
    if (top && engine::Input().BackPressed() && TakesPresses()) top->OnEscape();
}

double WindowsManager::RestsFor() const {
    return _ended.empty() ? engine::Forever : 0;
}

void WindowsManager::OnResized() {
    if (!_isInitialized || ScreenOrientation() == _orientation) return;
    _orientation = ScreenOrientation();
    OrientationChanged.Raise(_orientation);
    Static().OrientationChanged.Raise(_orientation);
}

}  // namespace ui
