#pragma once

#include "core/localization/LocalizationController.h"
#include "ui/windows/AbstractWindowView.h"
#include "ui/windows/IWindowsManager.h"

#include <optional>
#include <string>

namespace ui {

/// The base of all windows, with a separate view or without. It calls the steps of a window's life from Show
/// to Unload. While the window is shown, it follows the language and the orientation, mirrors the window for
/// languages that are read from right to left, and sets whether several fingers can be used.
class WindowBase : public IWindowController {
public:
    /// Connects the window with its manager, its view and the game's texts. Called once, before all other
    /// functions.
    void Init(IWindowsManager& manager, AbstractWindowView& view, core::LocalizationController* localization);

    const WindowTraits& Traits() const final;
    engine::Node* GetView() const final { return _view ? &_view->GetNode() : nullptr; }
    bool IsSubscribed() const final { return _isSubscribed; }
    bool IsShown() const final { return _isShown; }
    QuellScreenOrientation ActualWindowOrientation() const { return _orientation; }

    void Subscribe() final;
    void Unsubscribe() final;
    void Conceal() final;
    void Show(bool playAnimation, Callback onComplete) final;
    void Hide(bool playAnimation, Callback onComplete) final;
    void Unload() final;

protected:
    // ---- Functions that windows implement. OnShow and OnHide must also call those of the base class
    virtual void OnShow(bool playAnimation, Callback onComplete);
    virtual void OnHide(bool playAnimation, Callback onComplete);
    virtual void OnInit() {}
    virtual void OnSubscribe() {}
    virtual void OnUnsubscribe() {}
    virtual void AfterShow() {}  // the window becomes visible, or a popup above it closes
    virtual void AfterHide() {}  // the window is closed, or covered by a screen
    virtual void OnLanguageChanged(const std::string&) {}
    virtual void OnOrientationChanged(QuellScreenOrientation) {}
    /// Called with the old and the new view, when the device was turned and the window has another view for
    /// the new orientation.
    virtual void OnViewChange(AbstractWindowView&, AbstractWindowView&) {}
    virtual void OnUnload() {}
    void OnEscape() override;  // goes one step back

    IWindowsManager& Manager() const { return *_manager; }
    core::LocalizationController* Localization() const { return _localization.Get(); }
    AbstractWindowView& AnyView() const { return *_view; }

private:
    /// The object that owns the window's subscriptions.
    virtual const engine::Tracked& Self() const = 0;

    void SetView(AbstractWindowView& view);
    void ChangeView(AbstractWindowView& next);
    void ApplyLocalization();
    /// Called when the device is turned, or was turned while the window was hidden.
    void FollowOrientation();
    void TakeTouches();    // sets whether several fingers can be used in this window
    void ReturnTouches();  // sets again what was valid before `TakeTouches`

    bool _isSubscribed = false;
    bool _isShown = false;
    bool _isUnloaded = false;
    IWindowsManager* _manager = nullptr;  // the manager exists longer than its windows
    engine::Ref<AbstractWindowView> _view;
    // The game's texts. Null if there are none. When the game ends, they may be destroyed before the window.
    engine::Ref<core::LocalizationController> _localization;
    QuellScreenOrientation _orientation = QuellScreenOrientation::Portrait;
    /// Whether several fingers could be used before `TakeTouches`. Empty if this window has changed nothing.
    std::optional<bool> _multiTouchBefore;
};

}  // namespace ui
