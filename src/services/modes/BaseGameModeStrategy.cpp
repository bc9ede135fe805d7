#include "services/modes/BaseGameModeStrategy.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/base/Format.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveDataManager.h"
#include "services/Constants.h"
#include "services/analytics/GameAnalyticsController.h"
#include "services/analytics/ScreenActions.h"
#include "services/modes/IGameScreens.h"
#include "services/modes/LevelListeners.h"
#include "services/modes/NextLevel.h"
#include "services/modes/ShownDifficulty.h"
#include "services/rateus/RateUsController.h"
#include "services/rewarded/RewardedFacade.h"
#include "ui/sound/PlaybackController.h"
#include "ui/windows/IWindowsManager.h"

#include <cmath>
#include <utility>

namespace services {

using core::ProjectContext;
namespace ScreenId = Constants::ScreenId;

namespace {

int FreedArrows(const gameplay::IGameData& game) {
    const auto level = game.LevelData();
    return level ? static_cast<int>(std::lround(game.LevelProgress() * level->Arrows.size())) : 0;
}

void Tell(const std::function<void(ILevelListener&)>& what) {
    ProjectContext::GetInstance<LevelListeners>()->Tell(what);
}

}  // namespace

// ---- The level in play

void BaseGameModeStrategy::OnLevelStarted(std::shared_ptr<Game> game, Window&) {
    _cachedGameData = std::move(game);
    Tell([this](ILevelListener& each) { each.OnLevelStarted(*_cachedGameData); });
}

void BaseGameModeStrategy::OnProgressChanged(Game& game, float progress) {
    const int before = FreedArrows(game);
    game.SetLevelProgress(progress);
    if (&game != _cachedGameData.get()) return;  // the level is still being set up
    const int count = FreedArrows(game) - before;
    if (count > 0) Tell([&](ILevelListener& each) { each.OnArrowsFreed(game, count); });
}

void BaseGameModeStrategy::OnLevelCompleted(Game& game, Window&) {
    ProjectContext::GetInstance<GameAnalyticsController>()->SendFinish();
    ProjectContext::GetInstance<gameplay::GameProfileManager>()->AddLevelsCompleted(game.GameMode(), 1);
    ProjectContext::GetInstance<RateUsController>()->LevelEnded(true);
    Tell([&](ILevelListener& each) { each.OnLevelWon(game); });
}

void BaseGameModeStrategy::OnLevelFailed(Game& game, Window& window) {
    OnLost(game, window);
    ProjectContext::GetInstance<gameplay::GameSaveDataManager>()->SecondChanceSeen();
    ProjectContext::GetInstance<GameAnalyticsController>()->SendLose();
    ProjectContext::GetInstance<RateUsController>()->LevelEnded(false);
    Tell([&](ILevelListener& each) { each.OnLevelLost(game); });
    if (_allowRetry) {
        SuggestGameOverReward(window);
    } else {
        RestartLevel(_cachedGameData);
    }
}

void BaseGameModeStrategy::SuggestGameOverReward(Window& window) {
    auto& rewards = *ProjectContext::GetInstance<RewardedFacade>();
    if (rewards.IsProcessingRequest()) rewards.Abort();
    ui::Playback().PlaySound(ui::SoundType::second_chance);

    // The lives are saved as soon as the video is over, in case the game ends before the ad is closed.
    const auto earned = [this](int lives, const auto&) {
        auto* save = ProjectContext::TryGetInstance<gameplay::GameSaveDataManager>();
        if (!save || !save->Model()) return;  // a late video: the level was left, or begun again and won
        save->SecondChanceUsed(static_cast<std::uint8_t>(lives));
        // Its feature took the level for lost, and must know that it goes on where it was.
        OnProgressChanged(*_cachedGameData, _cachedGameData->LevelProgress());
    };
    const auto finish = [this, window = engine::Ref<Window>(window)](
                            const RewardRequestCompletionData& result) {
        // The offer of a second chance also ends when the scene or the game ends. Then the player hasn't
        // answered it.
        if (!ProjectContext::TryGetInstance<gameplay::GameSaveDataManager>() || !window) return;
        if (result.AdCompleted) {
            ScreenAction::Send(ScreenId::SecondChancePopup, "get_more_lives");
            window->ContinueGame();
        } else {
            ScreenAction::Send(ScreenId::SecondChancePopup, "restart");
            RestartLevel(_cachedGameData);
        }
    };
    rewards.GetReward(_secondChance, engine::Guard(*this, earned), engine::Guard(*this, finish));
}

void BaseGameModeStrategy::LeaveFor(const engine::Result<void>& start) {
    if (start) ProjectContext::GetInstance<ui::IWindowsManager>()->Ground().SetActive(false);
}

// ---- The game window

std::string BaseGameModeStrategy::GetLevelTitle() {
    const auto& texts = *ProjectContext::GetInstance<core::LocalizationController>();
    return engine::Format(texts.GetValueByKey("game_screen_level_nr"_text),
        _cachedGameData ? _cachedGameData->LevelName() : "");
}

engine::TextKey BaseGameModeStrategy::GetLevelSubtitleKey() {
    const auto difficulty =
        _cachedGameData ? _cachedGameData->Difficulty() : gameplay::LevelDifficulty::Basic;
    return "game_screen_difficulty_" + std::string(ShownDifficulty(difficulty));
}

void BaseGameModeStrategy::OnGameScreenBackClick(Game&) {
    Screens().OpenHome();
}

// ---- The win screen

void BaseGameModeStrategy::OpenWinScreen(std::shared_ptr<Game> game, gameplay::WinPicture picture) {
    // If a feature plays something before this screen and ends meanwhile, the screen opens all the same. If
    // the player has left the level's scene meanwhile, it doesn't open any more.
    const engine::Node& scene = ProjectContext::GetInstance<ui::IWindowsManager>()->Ground();
    const ui::Callback open = ui::SureCompletion(engine::Guard(
        scene, engine::Guard(*this, [this, picture = std::move(picture)] { OpenResult(picture); })));
    // Some modes open this screen for a lost level, too.
    const bool isWon = game && game->LevelProgress() >= 1;
    bool isPlaying = false;
    Tell([&](ILevelListener& each) { isPlaying = isPlaying || (isWon && each.PlayBeforeWin(*game, open)); });
    if (!isPlaying) open();
}

void BaseGameModeStrategy::OpenResult(const gameplay::WinPicture& picture) {
    Screens().OpenWin(picture);
}

ResultLook BaseGameModeStrategy::GetResultLook() {
    const auto leave = [](const char* how, auto next) {
        return [how, next] {
            ScreenAction::Send(ScreenId::WinScreen, how);
            next();
        };
    };
    return {.Buttons = {
                {WinScreenButtonType::Next, leave("new_game", [] { LeaveFor(StartNextLevel(true)); })},
                {WinScreenButtonType::Main, leave("main_screen", [] { Screens().OpenHome(); })},
            }};
}

void BaseGameModeStrategy::OnWinScreenOpened() {
    ProjectContext::GetInstance<RateUsController>()->ShowRateDialog(_rating);
}

}  // namespace services
