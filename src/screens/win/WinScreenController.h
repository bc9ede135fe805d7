#pragma once

#include "engine/run/Routine.h"
#include "screens/win/WinScreenView.h"
#include "services/modes/ResultLook.h"
#include "services/popups/PopUpsProvidersController.h"
#include "ui/windows/AbstractWindowController.h"

#include <optional>

namespace screens {

/// The screen after a level. The game mode decides how it looks and where its buttons lead.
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
    void OnEscape() override;

private:
    void Go(services::WinScreenButtonType way);
    void ShowInterstitial();
    void FillCards();

    services::ResultLook _look;
    std::optional<services::PopUpsProvidersController> _popups;  // lives while the screen is shown
    engine::RoutineHandle _offers;  // popups of the game mode and the features, once the screen takes input
    bool _isNew = false;            // the game mode must still be told that the screen is open
    bool _isAdDue = false;          // an ad is about to open, or still open
};

}  // namespace screens
