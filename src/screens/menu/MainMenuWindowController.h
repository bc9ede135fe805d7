#pragma once

#include "engine/run/Routine.h"
#include "screens/menu/MainMenuWindowView.h"
#include "services/ads/ICrossPromoPlacement.h"
#include "services/popups/PopUpsProvidersController.h"
#include "ui/windows/AbstractWindowController.h"

#include <optional>
#include <string_view>

namespace screens {

/// The game's home: starts the next level, or goes on with the one that was left.
class MainMenuWindowController final : public ui::AbstractWindowController<MainMenuWindowView>,
                                       public services::ICrossPromoPlacement {
public:
    std::string ScreenId() const override;
    bool IsReadyForCrossPromo() const override { return _isReadyForCrossPromo; }

protected:
    void OnInit() override;
    void OnShow(bool playAnimation, ui::Callback onComplete) override;
    void OnSubscribe() override;
    void OnUnsubscribe() override;
    void OnHide(bool playAnimation, ui::Callback onComplete) override;

private:
    void ShowProgress();
    void ShowTabs();
    void SetUpBar();
    void ShowPopUps();
    void OnStartOrContinueClick();
    void OnRestartClick();
    static void StartGame(bool clearProgress, std::string_view interstitialPlacement);

    bool _hasGameInProgress = false;
    std::optional<services::PopUpsProvidersController> _popups;  // while it is shown
    engine::RoutineHandle _offers;                               // popups, once it takes input
    bool _isReadyForCrossPromo = false;
};

}  // namespace screens
