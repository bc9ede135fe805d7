#pragma once

#include "gameplay/modes/GameData.h"
#include "gameplay/modes/ILevelOutcome.h"
#include "screens/game/GameWindowView.h"
#include "services/time/Timer.h"
#include "ui/windows/AbstractWindowController.h"

#include <memory>
#include <string>

namespace platform {
enum class QuellAppState;
}

namespace screens {

/// The window in which a level is played. The game scene has one for each visit. The window gets the level's
/// save and rules from the scene's services.
class GameWindowController final : public ui::AbstractWindowControllerWithContent<GameWindowView>,
                                   public ui::IOpen<std::shared_ptr<gameplay::IGameData>>,
                                   public gameplay::ILevelWindow {
public:
    std::string ScreenId() const override;
    void Open(std::shared_ptr<gameplay::IGameData> game) override;

    // ---- Functions that the level's rules and its game mode call
    void PrepareWinAnimation() override { GetWindowView().PrepareWinAnimation(); }
    void CloseLevel() override { Manager().Close<GameWindowController>(false); }
    bool IsOnScreen() const override { return HasView() && GetWindowView().GetNode().ActiveInTree(); }
    engine::Ref<engine::Rect> WonSheet() const override { return GetWindowView().WonSheet(); }
    void ContinueGame() override;

protected:
    void OnInit() override;
    void OnSubscribe() override;
    void OnUnsubscribe() override;
    void OnUnload() override;
    void OnEscape() override { Back(); }

private:
    bool IsLosing() const;
    void OnAppStateChanged(platform::QuellAppState state);
    void Back();
    void ShowBanner();

    std::shared_ptr<gameplay::IGameData> _game;
    services::Timer _levelTimer{1};
    bool _isOfAnotherPlayer = false;  // the level was begun before the player's data were deleted
};

}  // namespace screens
