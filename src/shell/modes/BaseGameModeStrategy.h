#pragma once

#include "services/modes/IGameModeStrategy.h"
#include "services/rateus/RateUsAnalytics.h"

namespace shell {

/// What all modes have in common: results are counted and reported, a lost level offers a second chance, a
/// won one leads to the next level of the main sequence.
class BaseGameModeStrategy : public services::IGameModeStrategy {
public:
    void OnLevelStarted(std::shared_ptr<Game> game, Window& window) override;
    void OnProgressChanged(Game& game, float progress) override;
    void OnLevelCompleted(Game& game, Window& window) override;
    void OnLevelFailed(Game& game, Window& window) final;

    std::string GetLevelTitle() override;
    std::string GetLevelSubtitleKey() final;
    void OnGameScreenBackClick(Game&) override { OpenMainScreen(); }

    void OpenWinScreen(std::shared_ptr<Game> game, gameplay::WinPicture picture) override;
    std::map<services::WinScreenButtonType, std::function<void()>> GetWinScreenButtonsConfig() override;
    bool OnWinScreenOpened() override;
    void ReturnToWinScreen(std::shared_ptr<ui::IWindowTransition> transition) override;

    void OpenMainScreen() override;

    /// The first level of the main sequence that isn't won yet.
    static void StartNextDefaultLevel(bool clearData);

protected:
    /// Before it is counted and the second chance comes.
    virtual void OnLost(Game&, Window&) {}
    virtual services::RateUsAnalytics::Placement GetPlacement() const = 0;  // for the rating prompt
    /// What a lost level offers: a key of screens/rewarded/rewards.xml.
    virtual std::string GetSecondChance() const;
    /// The player would rather begin anew than watch a video.
    virtual void RestartLevel(const std::shared_ptr<Game>& game) = 0;

private:
    void SuggestGameOverReward(Window& window);

    std::shared_ptr<Game> _cachedGameData;  // of the level in play
    int _freedArrows = 0;                   // in it, so far
};

}  // namespace shell
