#pragma once

#include "core/localization/LocalizationController.h"
#include "ui/windows/AbstractWindowView.h"
#include "ui/windows/IWindowsManager.h"

#include <optional>
#include <string>

namespace ui {

/// What all windows are, whether their view is an object of its own or they are view and controller at once:
/// their life from Show to Unload, several fingers, following the language and the orientation while shown,
/// mirroring for languages that are read from the right.
class WindowBase : public IWindowController {
public:
    /// Once, before anything else.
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
    // ---- What windows add. Only the first two need to call their base.
    virtual void OnShow(bool playAnimation, Callback onComplete);
    virtual void OnHide(bool playAnimation, Callback onComplete);
    virtual void OnInit() {}
    virtual void OnSubscribe() {}
    virtual void OnUnsubscribe() {}
    virtual void AfterShow() {}  // it can be seen, or a popup above it leaves
    virtual void AfterHide() {}  // closed, or covered by a screen
    virtual void OnLanguageChanged(const std::string&) {}
    virtual void OnOrientationChanged(QuellScreenOrientation) {}
    /// Another view takes over, made for the present orientation.
    virtual void OnViewChange(AbstractWindowView&, AbstractWindowView&) {}
    virtual void OnUnload() {}
    /// What the back key does, unless OnSubscribe says something else. None: a step back.
    virtual Callback BackKeyAction() { return {}; }

    IWindowsManager& Manager() const { return *_manager; }
    core::LocalizationController* Localization() const { return _localization.Get(); }
    AbstractWindowView& AnyView() const { return *_view; }

private:
    /// The object that owns the window's subscriptions.
    virtual const engine::Tracked& Self() const = 0;

    void SetView(AbstractWindowView& view);
    void ChangeView(AbstractWindowView& next);
    void ApplyLocalization();
    /// The device turned, or had turned while the window was hidden.
    void FollowOrientation();
    void TakeTouches();    // sets the switch for several fingers as the window wants it
    void ReturnTouches();  // and back to what it was

    bool _isSubscribed = false;
    bool _isShown = false;
    bool _isUnloaded = false;
    IWindowsManager* _manager = nullptr;  // outlives its windows
    engine::Ref<AbstractWindowView> _view;
    engine::Ref<core::LocalizationController> _localization;  // when the game ends, it may go first
    QuellScreenOrientation _orientation = QuellScreenOrientation::Portrait;
    std::optional<bool> _multiTouchBefore;  // while the window has a wish of its own
};

}  // namespace ui
