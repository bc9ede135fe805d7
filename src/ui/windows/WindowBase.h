#pragma once

#include "core/localization/LocalizationController.h"
#include "ui/windows/IWindowsManager.h"

#include <optional>
#include <string>

namespace ui {

/// What both kinds of windows do alike: their life from Show to Unload, several fingers, following the
/// language and the orientation while shown, mirroring for languages that are read from the right.
class WindowBase : public IWindowController {
public:
    void Subscribe() final;
    void Unsubscribe() final;
    void Show(bool playAnimation, Callback onComplete) final;
    void Hide(bool beforePopup, bool playAnimation, Callback onComplete) final;
    void Unload() final;

    bool IsSubscribed() const override { return _isSubscribed; }
    bool IsShown() const override { return _isShown; }
    QuellScreenOrientation ActualWindowOrientation() const { return _orientation; }

protected:
    // ---- What windows add. None of these needs to call its base.
    virtual void OnInit() {}
    virtual void OnSubscribe() {}
    virtual void OnUnsubscribe() {}
    virtual void AfterShow() {}
    virtual void AfterHide() {}
    virtual void OnLanguageChanged(const std::string&) {}
    virtual void OnOrientationChanged(QuellScreenOrientation) {}
    virtual void OnUnload() {}
    /// What the back key does, unless OnSubscribe says something else. None: a step back.
    virtual Callback BackKeyAction() { return {}; }

    IWindowsManager& Manager() const { return *_manager; }
    core::LocalizationController* Localization() const { return _localization.Get(); }

    // ---- For the two kinds
    void StartWindow(IWindowsManager& manager, core::LocalizationController* localization);
    void ApplyLocalization();
    void NoteOrientation() { _orientation = _manager->Orientation(); }

    /// The object that owns the window's subscriptions.
    virtual const engine::Tracked& Self() const = 0;
    virtual void SetTouchable(bool isTouchable) = 0;
    /// Runs AfterShow and the callback, each in its time.
    virtual void Appear(bool playAnimation, Callback onComplete) = 0;
    virtual void Disappear(bool playAnimation, Callback onComplete) = 0;
    virtual void DestroyView() = 0;
    /// The device turned, or had turned while the window was hidden.
    virtual void FollowOrientation() = 0;

private:
    void TakeTouches();    // sets the switch for several fingers as the window wants it
    void ReturnTouches();  // and back to what it was

    bool _isSubscribed = false;
    bool _isShown = false;
    bool _isUnloaded = false;
    IWindowsManager* _manager = nullptr;                      // outlives its windows
    engine::Ref<core::LocalizationController> _localization;  // when the game ends, it may go first
    QuellScreenOrientation _orientation = QuellScreenOrientation::Portrait;
    std::optional<bool> _multiTouchBefore;  // while the window has a wish of its own
};

}  // namespace ui
