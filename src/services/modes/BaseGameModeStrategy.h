#pragma once

#include "engine/data/Keys.h"
#include "services/modes/IGameModeStrategy.h"
#include "services/rateus/RateUsAnalytics.h"

namespace services {

/// The behaviour that all modes share. Results are counted and reported, a lost level offers a second chance,
/// and after a won level the next one of the main sequence follows.
class BaseGameModeStrategy : public IGameModeStrategy {
public:
    void OnLevelStarted(std::shared_ptr<Game> game, Window& window) override;
    void OnProgressChanged(Game& game, float progress) override;
    void OnLevelCompleted(Game& game, Window& window) override;
    void OnLevelFailed(Game& game, Window& window) final;

    std::string GetLevelTitle() override;
    engine::TextKey GetLevelSubtitleKey() final;
    void OnGameScreenBackClick(Game&) override;

    void OpenWinScreen(std::shared_ptr<Game> game, gameplay::WinPicture picture) override;
    ResultLook GetResultLook() override;
    void OnWinScreenOpened() override;

protected:
    /// `rating` is the kind of the mode's levels, for reports about ratings. `secondChance` is the reward
    /// that a lost level offers: a key of screens/rewarded/rewards.xml.
    explicit BaseGameModeStrategy(RateUsAnalytics::Placement rating,
        std::string_view secondChance = Constants::AdsPlacements::GameOverRewarded)
        : _rating(rating), _secondChance(secondChance) {}

    /// Opens the screen after a level, once nothing plays before it any more.
    virtual void OpenResult(const gameplay::WinPicture& picture);
    /// Called for a lost level, before it is counted and the second chance is offered.
    virtual void OnLost(Game&, Window&) {}
    /// Called when a lost level has no second chance, or the player doesn't want it.
    virtual void RestartLevel(const std::shared_ptr<Game>& game) = 0;
    /// Makes the windows of the last level vanish at once, if the start of the next one has begun.
    static void LeaveFor(const engine::Result<void>& start);

    /// Whether a lost level offers a second chance. Without the offer it starts over at once.
    bool _allowRetry = true;

private:
    void SuggestGameOverReward(Window& window);

    const RateUsAnalytics::Placement _rating;
    const std::string _secondChance;
    std::shared_ptr<Game> _cachedGameData;  // the present level
};

}  // namespace services
