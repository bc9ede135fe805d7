#pragma once

#include "engine/run/Routine.h"
#include "screens/win/WinScreenView.h"
#include "services/modes/ResultLook.h"
#include "services/popups/PopUpsProvidersController.h"
#include "ui/windows/AbstractWindowController.h"

#include <optional>

namespace screens {

/// Stands after a level. How it looks and where its buttons lead is decided by the game mode.
///   windows.Open<WinScreenController>(picture);
class WinScreenController final : public ui::AbstractWindowController<WinScreenView>,
                                  public ui::IOpen<gameplay::WinPicture> {
public:
    std::string ScreenId() const override { return _look.ScreenId; }
    void Open(gameplay::WinPicture picture) override;

protected:
    void OnInit() override;
    void OnShow(bool playAnimation, ui::Callback onComplete) override;
    void OnSubscribe() override;
    void OnUnsubscribe() override;
    void OnHide(bool playAnimation, ui::Callback onComplete) override;

private:
    void Go(services::WinScreenButtonType way);
    void TakeBackKey();
    void ShowInterstitial();
    void FillCards();
    void Praise();

    services::ResultLook _look;
    std::optional<services::PopUpsProvidersController> _popups;  // while it is shown
    engine::RoutineHandle _offers;  // the game mode's and the features', once it takes input
    bool _isNew = false;            // the game mode hasn't heard of it yet
    bool _isAdDue = false;          // an interstitial comes, or hasn't gone yet
};

}  // namespace screens
