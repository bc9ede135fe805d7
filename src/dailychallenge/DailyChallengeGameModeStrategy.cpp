#include "dailychallenge/DailyChallengeGameModeStrategy.h"

#include "dailychallenge/DailyChallengeFacade.h"
#include "dailychallenge/DailyResults.h"
#include "dailychallenge/state/DailyProgress.h"
#include "engine/base/Log.h"
#include "engine/run/Routine.h"
#include "services/Constants.h"
#include "services/modes/IGameModeController.h"

#include <utility>

namespace dailychallenge {

namespace {

engine::Date DayOf(const gameplay::IGameData& game) {
    return dynamic_cast<const DailyChallengeGameData&>(game).Date;
}

}  // namespace

// ---- The level in play

void DailyChallengeGameModeStrategy::OnLevelStarted(std::shared_ptr<Game> game, Window& window) {
    _level = std::dynamic_pointer_cast<DailyChallengeGameData>(game);
    _daily.LevelStarted(*_level);
    BaseGameModeStrategy::OnLevelStarted(std::move(game), window);
}

void DailyChallengeGameModeStrategy::OnProgressChanged(Game& game, float progress) {
    BaseGameModeStrategy::OnProgressChanged(game, progress);
    _daily.Progress().Set(DayOf(game), progress);  // also while the level is being set up
}

std::string DailyChallengeGameModeStrategy::GetLevelTitle() {
    return DailyResults::TitleOf(_level->Date);
}

void DailyChallengeGameModeStrategy::OnGameScreenBackClick(Game& game) {
    _daily.Progress().Set(DayOf(game), game.LevelProgress());
    if (_level->ClickSource == PlayClickSource::banner) return OpenMainScreen();
    _daily.Calendar().ChooseOpenMonth();
    _daily.OpenCalendar({.From = ShowCalendarPlacement::game_screen});
}

// ---- Won

void DailyChallengeGameModeStrategy::OnLevelCompleted(Game& game, Window& window) {
    game.SetLevelProgress(1);
    _daily.Progress().Set(DayOf(game), 1);
    BaseGameModeStrategy::OnLevelCompleted(game, window);
}

// ---- Lost: first comes the offer of new lives

void DailyChallengeGameModeStrategy::OnLost(Game& game, Window& window) {
    _window = window;
    _daily.Progress().Set(DayOf(game), 0);
}

void DailyChallengeGameModeStrategy::RestartLevel(const std::shared_ptr<Game>&) {
    _window->CloseLevel();
    engine::Run(*this, [this]() -> engine::Routine {
        co_await engine::Until([this] { return !_window || !_window->IsOnScreen(); });
        OpenWinScreen(_level, {});
    });
}

void DailyChallengeGameModeStrategy::StartAnew() {
    const auto started = services::Modes().RequestGameStart(
        std::make_shared<DailyChallengeGameData>(
            _level->Date, PlayClickSource::lose_screen, _level->LevelData()),
        true,
        services::Constants::AdsPlacements::GameStartInterstitial);
    if (!started) {
        engine::Log().Error("[daily_challenge] the day can't be played again: " + started.Fault());
    }
}

// ---- The screen after it

void DailyChallengeGameModeStrategy::OpenWinScreen(std::shared_ptr<Game> game, gameplay::WinPicture picture) {
    _daily.Results().Report(*_level);
    BaseGameModeStrategy::OpenWinScreen(std::move(game), std::move(picture));
}

bool DailyChallengeGameModeStrategy::OnWinScreenOpened() {
    return _level->LevelProgress() == 1 && BaseGameModeStrategy::OnWinScreenOpened();
}

services::ResultLook DailyChallengeGameModeStrategy::GetResultLook() {
    return _daily.Results().LookOf(*_level, [this] { StartAnew(); });
}

}  // namespace dailychallenge
