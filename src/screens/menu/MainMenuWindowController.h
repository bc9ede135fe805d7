#pragma once

#include "engine/run/Routine.h"
#include "screens/menu/MainMenuWindowView.h"
#include "services/ads/ICrossPromoPlacement.h"
#include "services/popups/PopUpsProvidersController.h"
#include "ui/windows/AbstractWindowController.h"

#include <optional>
#include <string_view>

namespace screens {

/// The game's main menu. Its button starts the next level, or continues the one that the player left.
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
    void OnEscape() override;

private:
    void ShowProgress();
    void ShowBars();
    void ShowPopUps();
    void OnStartOrContinueClick();
    void OnRestartClick();
    static void StartGame(bool clearProgress, std::string_view interstitialPlacement);

    bool _hasGameInProgress = false;
    std::optional<services::PopUpsProvidersController> _popups;  // lives while the menu is shown
    engine::RoutineHandle _offers;                               // opens popups once the menu takes input
    bool _isReadyForCrossPromo = false;
};

}  // namespace screens
