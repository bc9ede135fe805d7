#pragma once

#include "dailychallenge/state/DailyChallengeGameData.h"
#include "services/modes/BaseGameModeStrategy.h"

namespace ui {
class Flight;
}

namespace dailychallenge {

class DailyChallengeFacade;

/// What a day's level leads to. All that is done in it counts for its day. A won level's star flies on into
/// the calendar. After a lost one comes the offer of new lives, then a screen with a star as full as the
/// board was clear, from which the player may begin anew.
class DailyChallengeGameModeStrategy final : public services::BaseGameModeStrategy {
public:
    explicit DailyChallengeGameModeStrategy(DailyChallengeFacade& daily)
        : BaseGameModeStrategy(services::RateUsAnalytics::Placement::dc, "daily_second_chance"),
          _daily(daily) {}

    void OnLevelStarted(std::shared_ptr<Game> game, Window& window) override;
    void OnProgressChanged(Game& game, float progress) override;
    void OnLevelCompleted(Game& game, Window& window) override;
    std::string GetLevelTitle() override;  // 14 August
    void OnGameScreenBackClick(Game& game) override;

    void OpenWinScreen(std::shared_ptr<Game> game, gameplay::WinPicture picture) override;
    services::ResultLook GetResultLook() override;
    bool OnWinScreenOpened() override { return IsWon() && BaseGameModeStrategy::OnWinScreenOpened(); }

protected:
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
    engine::Ref<engine::Node> _star;  // of the screen after the level
    engine::Ref<ui::Flight> _flight;  // of that star, until it has landed
};

}  // namespace dailychallenge
