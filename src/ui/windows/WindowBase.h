#pragma once

#include "core/localization/LocalizationController.h"
#include "ui/windows/IWindowsManager.h"

namespace ui {

/// What both kinds of windows do alike: several fingers, following the language and the orientation while
/// shown, mirroring for languages that are read from the right.
class WindowBase : public IWindowController {
public:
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

    IWindowsManager& Manager() const { return *_manager; }
    core::LocalizationController* Localization() const { return _localization; }

    // ---- For the two kinds
    void StartWindow(IWindowsManager& manager, core::LocalizationController* localization);
    void Follow(const engine::Tracked& self);  // from now on: language and orientation
    void Unfollow(const engine::Tracked& self);
    void ApplyLocalization();
    void TakeTouches();    // sets the switch for several fingers as the window wants it
    void ReturnTouches();  // and back to what it was
    /// The device turned, or had turned while the window was hidden.
    virtual void FollowOrientation() = 0;
    bool HasTurned() const { return _orientation != _manager->Orientation(); }
    void NoteOrientation() { _orientation = _manager->Orientation(); }

    bool _isSubscribed = false;
    bool _isShown = false;
    bool _isUnloaded = false;

private:
    IWindowsManager* _manager = nullptr;  // outlives its windows
    core::LocalizationController* _localization = nullptr;
    QuellScreenOrientation _orientation = QuellScreenOrientation::Portrait;
    bool _wasMultiTouch = true;
};

}  // namespace ui
