#pragma once

#include "dailychallenge/state/DailyChallengeGameData.h"
#include "services/modes/BaseGameModeStrategy.h"

namespace ui {
class Flight;
}

namespace dailychallenge {

class DailyChallengeFacade;

/// The game mode of the daily challenge. The progress in a level is saved for its day. After a win, the star
/// flies to its day in the calendar. After a loss, the player may get new lives. Otherwise a screen shows a
/// star, filled as far as the board was cleared, and offers to start again.
class DailyChallengeGameModeStrategy final : public services::BaseGameModeStrategy {
public:
    explicit DailyChallengeGameModeStrategy(DailyChallengeFacade& daily)
        : BaseGameModeStrategy(services::RateUsAnalytics::Placement::dc, "daily_second_chance"),
          _daily(daily) {}

    void OnLevelStarted(std::shared_ptr<Game> game, Window& window) override;
    void OnProgressChanged(Game& game, float progress) override;
    void OnLevelCompleted(Game& game, Window& window) override;
    std::string GetLevelTitle() override;  // the level's day, such as "14 August"
    void OnGameScreenBackClick(Game& game) override;

    services::ResultLook GetResultLook() override;
    void OnWinScreenOpened() override {
        if (IsWon()) BaseGameModeStrategy::OnWinScreenOpened();  // nobody rates a game that they just lost
    }

protected:
    void OpenResult(const gameplay::WinPicture& picture) override;
    void OnLost(Game& game, Window& window) override;
    void RestartLevel(const std::shared_ptr<Game>& game) override;

private:
    bool IsWon() const { return _level->LevelProgress() == 1; }
    void MakeWon(services::ResultLook& look);
    void MakeLost(services::ResultLook& look);
    void StartAnew();
    void OpenCalendar();

    DailyChallengeFacade& _daily;
    std::shared_ptr<DailyChallengeGameData> _level;
    engine::Ref<Window> _window;
    engine::Ref<engine::Node> _star;  // the star on the screen after the level
    engine::Ref<ui::Flight> _flight;  // the flying star
};

}  // namespace dailychallenge
