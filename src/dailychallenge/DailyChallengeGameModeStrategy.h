#pragma once

#include "dailychallenge/state/DailyChallengeGameData.h"
#include "services/modes/BaseGameModeStrategy.h"

namespace dailychallenge {

class DailyChallengeFacade;

/// What a day's level leads to: all that is done in it counts for its day, and from it the way leads back to
/// the calendar.
class DailyChallengeGameModeStrategy final : public services::BaseGameModeStrategy {
public:
    explicit DailyChallengeGameModeStrategy(DailyChallengeFacade& daily) : _daily(daily) {}

    void OnLevelStarted(std::shared_ptr<Game> game, Window& window) override;
    void OnProgressChanged(Game& game, float progress) override;
    void OnLevelCompleted(Game& game, Window& window) override;
    std::string GetLevelTitle() override;
    void OnGameScreenBackClick(Game& game) override;

    /// After a loss, too: the star shows how far the player came.
    void OpenWinScreen(std::shared_ptr<Game> game, gameplay::WinPicture picture) override;
    bool OnWinScreenOpened() override;
    services::ResultLook GetResultLook() override;

protected:
    services::RateUsAnalytics::Placement GetPlacement() const override {
        return services::RateUsAnalytics::Placement::dc;
    }
    void OnLost(Game& game, Window& window) override;
    std::string GetSecondChance() const override { return "daily_second_chance"; }
    /// Not at once: the player may begin anew from the screen that follows.
    void RestartLevel(const std::shared_ptr<Game>& game) override;

private:
    void StartAnew();

    DailyChallengeFacade& _daily;
    std::shared_ptr<DailyChallengeGameData> _level;
    engine::Ref<Window> _window;
};

}  // namespace dailychallenge
