#include "shell/modes/BaseGameModeStrategy.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveDataManager.h"
#include "screens/menu/MainMenuWindowController.h"
#include "screens/win/WinScreenController.h"
#include "services/Constants.h"
#include "services/analytics/GameAnalyticsController.h"
#include "services/analytics/ScreenActions.h"
#include "services/features/IEventsCoreFacade.h"
#include "services/features/ITournamentsFacade.h"
#include "services/modes/NextLevel.h"
#include "services/modes/ShownDifficulty.h"
#include "services/overlay/GlobalFade.h"
#include "services/rateus/RateUsController.h"
#include "services/rewarded/RewardedFacade.h"
#include "services/scenes/SceneHelper.h"
#include "services/sound/SoundManager.h"

#include <cmath>
#include <utility>

namespace shell {

using core::ProjectContext;
using services::ScreenAction;
using services::WinScreenButtonType;
namespace ScreenId = services::Constants::ScreenId;

namespace {

int FreedArrows(const gameplay::IGameData& game) {
    const auto level = game.LevelData();
    return level ? static_cast<int>(std::lround(game.LevelProgress() * level->Arrows.size())) : 0;
}

// The decision is made now, while the game knows how the level went; the prompt comes later, if at all.
void NoteForRating(services::RateEventType event) {
    auto& rating = ProjectContext::GetInstance<services::RateUsController>()->Controller();
    rating.RegisterEvent(event);
    rating.NeedShowRateUs();
}

}  // namespace

// ---- The level in play

void BaseGameModeStrategy::OnLevelStarted(std::shared_ptr<Game> game, Window&) {
    _cachedGameData = std::move(game);
    _freedArrows = FreedArrows(*_cachedGameData);
    ProjectContext::GetInstance<services::IEventsCoreFacade>()->AnyLevelStarted(*_cachedGameData);
}

void BaseGameModeStrategy::OnProgressChanged(Game& game, float progress) {
    game.SetLevelProgress(progress);
    if (&game != _cachedGameData.get()) return;  // it is being set up
    const int freed = FreedArrows(game), before = std::exchange(_freedArrows, freed);
    if (freed > before) {
        ProjectContext::GetInstance<services::IEventsCoreFacade>()->LevelScorePointsAchieved(
            game, freed - before);
    }
}

void BaseGameModeStrategy::OnLevelCompleted(Game& game, Window&) {
    ProjectContext::GetInstance<services::GameAnalyticsController>()->SendFinish();
    ProjectContext::GetInstance<gameplay::GameProfileManager>()->AddLevelsCompleted(game.GameMode(), 1);
    ProjectContext::GetInstance<services::IEventsCoreFacade>()->AnyLevelCompleted(game);
    NoteForRating(services::RateEventType::Success);
    ProjectContext::GetInstance<services::ITournamentsFacade>()->OnLevelCompleted(1);
}

void BaseGameModeStrategy::OnLevelFailed(Game& game, Window& window) {
    OnLost(game, window);
    ProjectContext::GetInstance<gameplay::GameSaveDataManager>()->SecondChanceSeen();
    ProjectContext::GetInstance<services::GameAnalyticsController>()->SendLose();
    ProjectContext::GetInstance<services::IEventsCoreFacade>()->AnyLevelLose(game);
    NoteForRating(services::RateEventType::Failure);
    SuggestGameOverReward(window);
}

void BaseGameModeStrategy::SuggestGameOverReward(Window& window) {
    auto& rewards = *ProjectContext::GetInstance<services::RewardedFacade>();
    if (rewards.IsProcessingRequest()) rewards.Abort();
    ProjectContext::GetInstance<services::SoundManager>()->PlaySecondChance();

    // Whoever has watched the video keeps the lives, also when the game ends before the ad is closed.
    const auto earned = [](int lives, const auto&) {
        auto* save = ProjectContext::TryGetInstance<gameplay::GameSaveDataManager>();
        if (save) save->SecondChanceUsed(static_cast<std::uint8_t>(lives));
    };
    const auto finish = [this, window = engine::Ref<Window>(window)](
                            const services::RewardRequestCompletionData& result) {
        // The offer also ends with its scene, and with the game. That is no answer.
        if (!ProjectContext::TryGetInstance<gameplay::GameSaveDataManager>() || !window) return;
        if (result.AdCompleted) {
            ScreenAction::Send(ScreenId::SecondChancePopup, "get_more_lives");
            window->ContinueGame();
        } else {
            ScreenAction::Send(ScreenId::SecondChancePopup, "restart");
            RestartLevel(_cachedGameData);
        }
    };
    rewards.GetReward(GetSecondChance(), earned, engine::Guard(*this, finish));
}

std::string BaseGameModeStrategy::GetSecondChance() const {
    return std::string(services::Constants::AdsPlacements::GameOverRewarded);
}

void BaseGameModeStrategy::StartNextDefaultLevel(bool clearData) {
    const auto started =
        services::StartNextLevel(clearData, services::Constants::AdsPlacements::GameStartInterstitial);
    if (!started) engine::Log().Error("[gamemode_controller] no next level: " + started.Fault());
}

// ---- The game window

std::string BaseGameModeStrategy::GetLevelTitle() {
    const auto& texts = *ProjectContext::GetInstance<core::LocalizationController>();
    return engine::Format(
        texts.GetValueByKey("game_screen_level_nr"), _cachedGameData ? _cachedGameData->LevelName() : "");
}

std::string BaseGameModeStrategy::GetLevelSubtitleKey() {
    const auto difficulty =
        _cachedGameData ? _cachedGameData->Difficulty() : gameplay::LevelDifficulty::Basic;
    return "game_screen_difficulty_" + std::string(services::ShownDifficulty(difficulty));
}

// ---- The win screen

void BaseGameModeStrategy::OpenWinScreen(std::shared_ptr<Game>, gameplay::WinPicture picture) {
    ProjectContext::GetInstance<ui::IWindowsManager>()->Open<screens::WinScreenController>(
        std::move(picture));
}

std::map<WinScreenButtonType, std::function<void()>> BaseGameModeStrategy::GetWinScreenButtonsConfig() {
    return {
        {WinScreenButtonType::Next,
            [] {
                ScreenAction::Send(ScreenId::WinScreen, "new_game");
                StartNextDefaultLevel(true);
            }},
        {WinScreenButtonType::Main,
            [this] {
                ScreenAction::Send(ScreenId::WinScreen, "main_screen");
                OpenMainScreen();
            }},
    };
}

bool BaseGameModeStrategy::OnWinScreenOpened() {
    return ProjectContext::GetInstance<services::RateUsController>()->ShowRateDialog(GetPlacement());
}

void BaseGameModeStrategy::ReturnToWinScreen(std::shared_ptr<ui::IWindowTransition> transition) {
    using screens::WinScreenController;
    auto& windows = *ProjectContext::GetInstance<ui::IWindowsManager>();
    if (dynamic_cast<WinScreenController*>(windows.GetTop())) return;
    if (!windows.IsOpened<WinScreenController>()) return OpenMainScreen();
    windows.BackToSelectWindow<WinScreenController>(std::move(transition));
}

// ---- The main screen

void BaseGameModeStrategy::OpenMainScreen() {
    const auto open = [] {
        using screens::MainMenuWindowController;
        auto& windows = *ProjectContext::GetInstance<ui::IWindowsManager>();
        if (dynamic_cast<MainMenuWindowController*>(windows.GetTop())) return;
        if (windows.IsOpened<MainMenuWindowController>()) {
            windows.BackToSelectWindow<MainMenuWindowController>();
        } else {
            windows.Open<MainMenuWindowController>();
        }
    };
    using services::ProjectScenes;
    using services::SceneHelper;
    if (SceneHelper::CurrentScene() == ProjectScenes::Menu) return open();
    services::GlobalFade::Instance()->PlayShow([open] {
        SceneHelper::LoadScene(ProjectScenes::Menu, [open] {
            services::GlobalFade::Instance()->Hide();
            open();
        });
    });
}

}  // namespace shell
