#include "dailychallenge/DailyChallengeFacade.h"
#include "dailychallenge/DailyResults.h"
#include "dailychallenge/state/DailyProgress.h"
#include "engine/base/Log.h"
#include "engine/run/Routine.h"
#include "services/Constants.h"
#include "services/features/DummyFeatures.h"
#include "services/modes/IGameModeController.h"
#include "shell/features/Features.h"
#include "shell/modes/BaseGameModeStrategy.h"

namespace shell {

namespace {

using dailychallenge::DailyChallengeFacade;
using dailychallenge::DailyChallengeGameData;
using dailychallenge::PlayClickSource;

/// A day's level: what is done in it counts for its day, and from it the way leads back to the calendar.
class DailyChallengeGameModeStrategy final : public BaseGameModeStrategy {
public:
    explicit DailyChallengeGameModeStrategy(DailyChallengeFacade& daily) : _daily(daily) {}

    void OnLevelStarted(std::shared_ptr<Game> game, Window& window) override {
        _level = std::dynamic_pointer_cast<DailyChallengeGameData>(game);
        _daily.LevelStarted(*_level);
        BaseGameModeStrategy::OnLevelStarted(std::move(game), window);
    }
    void OnProgressChanged(Game& game, float progress) override {
        BaseGameModeStrategy::OnProgressChanged(game, progress);
        _daily.Progress().Set(DayOf(game), progress);  // also while the level is being set up
    }
    void OnLevelCompleted(Game& game, Window& window) override {
        game.SetLevelProgress(1);
        _daily.Progress().Set(DayOf(game), 1);
        BaseGameModeStrategy::OnLevelCompleted(game, window);
    }
    std::string GetLevelTitle() override { return dailychallenge::DailyResults::TitleOf(_level->Date); }
    void OnGameScreenBackClick(Game& game) override {
        _daily.Progress().Set(DayOf(game), game.LevelProgress());
        if (_level->ClickSource == PlayClickSource::banner) return OpenMainScreen();
        _daily.Calendar().ChooseOpenMonth();
        _daily.OpenCalendar({.From = dailychallenge::ShowCalendarPlacement::game_screen});
    }

    /// After a loss, too: the star shows how far the player came.
    void OpenWinScreen(std::shared_ptr<Game> game, gameplay::WinPicture picture) override {
        _daily.Results().Report(*_level);
        BaseGameModeStrategy::OpenWinScreen(std::move(game), std::move(picture));
    }
    bool OnWinScreenOpened() override {
        return _level->LevelProgress() == 1 && BaseGameModeStrategy::OnWinScreenOpened();
    }
    services::ResultLook GetResultLook() override {
        return _daily.Results().LookOf(*_level, [this] { StartAnew(); });
    }

protected:
    services::RateUsAnalytics::Placement GetPlacement() const override {
        return services::RateUsAnalytics::Placement::dc;
    }
    void OnLost(Game& game, Window& window) override {
        _window = window;
        _daily.Progress().Set(DayOf(game), 0);
    }
    std::string GetSecondChance() const override { return "daily_second_chance"; }
    /// The player would rather not watch a video. They may begin anew from the screen that follows.
    void RestartLevel(const std::shared_ptr<Game>&) override {
        _window->CloseLevel();
        engine::Run(*this, [this]() -> engine::Routine {
            co_await engine::Until([this] { return !_window || !_window->IsOnScreen(); });
            OpenWinScreen(_level, {});
        });
    }

private:
    static engine::Date DayOf(const Game& game) {
        return dynamic_cast<const DailyChallengeGameData&>(game).Date;
    }
    void StartAnew() {
        const auto started = services::Modes().RequestGameStart(
            std::make_shared<DailyChallengeGameData>(
                _level->Date, PlayClickSource::lose_screen, _level->LevelData()),
            true,
            services::Constants::AdsPlacements::GameStartInterstitial);
        if (!started)
            engine::Log().Error("[daily_challenge] the day can't be played again: " + started.Fault());
    }

    DailyChallengeFacade& _daily;
    std::shared_ptr<DailyChallengeGameData> _level;
    engine::Ref<Window> _window;
};

}  // namespace

void JoinDailyChallenge(core::ContextBase& game) {
    using services::IDailyChallengeFacade;
    const auto settings = SettingsOf<dailychallenge::DailyChallengeSettings>("dailychallenge");
    if (!settings) {
        game.Bind<IDailyChallengeFacade>(std::make_unique<services::DummyDailyChallengeFacade>());
        return;
    }
    game.Bind<IDailyChallengeFacade, DailyChallengeFacade>(
        std::make_unique<DailyChallengeFacade>(dailychallenge::DailyChallengeSetup{
            .Settings = settings,
            .MakeMode =
                [](DailyChallengeFacade& daily) {
                    return std::make_unique<DailyChallengeGameModeStrategy>(daily);
                },
        }));
}

}  // namespace shell
