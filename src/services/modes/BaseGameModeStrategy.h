#pragma once

#include "engine/data/Keys.h"
#include "services/modes/IGameModeStrategy.h"
#include "services/rateus/RateUsAnalytics.h"

namespace services {

/// What all modes have in common: results are counted and reported, a lost level offers a second chance, a
/// won one leads to the next level of the main sequence.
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
    bool OnWinScreenOpened() override;

protected:
    /// Where it asks for a rating, and what a lost level offers: a key of screens/rewarded/rewards.xml.
    explicit BaseGameModeStrategy(RateUsAnalytics::Placement rating,
        std::string_view secondChance = Constants::AdsPlacements::GameOverRewarded)
        : _rating(rating), _secondChance(secondChance) {}

    /// Before it is counted and the second chance comes.
    virtual void OnLost(Game&, Window&) {}
    /// The player would rather begin anew than watch a video.
    virtual void RestartLevel(const std::shared_ptr<Game>& game) = 0;

private:
    void SuggestGameOverReward(Window& window);

    const RateUsAnalytics::Placement _rating;
    const std::string _secondChance;
    std::shared_ptr<Game> _cachedGameData;  // of the level in play
};

}  // namespace services
