#include "services/analytics/GameAnalyticsController.h"

#include "gameplay/board/GameController.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveDataManager.h"
#include "platform/analytics/QuellMoorAnalytics.h"
#include "services/Constants.h"
#include "services/analytics/ScreenTracker.h"
#include "services/modes/IGameModeController.h"
#include "services/modes/ShownDifficulty.h"

#include <string>

namespace services {

using gameplay::GameMode;
using gameplay::LevelDifficulty;
using platform::QuellMoorAnalytics;

GameAnalyticsController::GameAnalyticsController(gameplay::GameSaveDataManager& save,
    ScreenTracker& screens,
    IGameModeController& modes,
    gameplay::GameProfileManager& profile,
    gameplay::GameTimeDataManager& time,
    gameplay::GameController& game)
    : _save(save), _screens(screens), _modes(modes), _profile(profile), _time(time) {
    game.HintShown.Add(*this, [this] { SendHintUse(); });
    SendStart();
}

QuellMoorAnalytics GameAnalyticsController::Common(const char* event) const {
    auto made = QuellMoorAnalytics::Create(event);
    return AddLevel(made);
}

QuellMoorAnalytics& GameAnalyticsController::AddLevel(QuellMoorAnalytics& event) const {
    const GameMode mode = _modes.ActualGameMode();
    const auto game = _modes.CurrentGame();
    if (mode == GameMode::Default) event.AddParam("level_num", _profile.NextLevelNumber());
    if (game) event.AddParam("content_id", game->LevelName());
    if (!_profile.CurrentSequenceName().empty()) event.AddParam("balance", _profile.CurrentSequenceName());
    event.AddParam("mode", gameplay::FactsOf(mode)->LogName);
    event.AddParam("difficulty", ShownDifficulty(game ? game->Difficulty() : LevelDifficulty::Basic));
    return event;
}

void GameAnalyticsController::AddProgress(QuellMoorAnalytics& event) const {
    // The arrows of the saved level are counted, because a newer edition of the level may have arrived since
    // the player began it.
    const auto* played = _save.Model();
    event.AddParam("progress_total", played ? static_cast<int>(played->Arrows.size()) : 0);
    event.AddParam("progress", played ? played->SolvedArrows() : 0);
}

void GameAnalyticsController::SendStart() const {
    if (_save.HasSavedGame()) {
        auto event = Common("g_game_continue");
        AddProgress(event);
        return event.Send();
    }
    using namespace Constants::ScreenId;
    auto event = QuellMoorAnalytics::Create("g_game_start");
    event.AddParamIfNotNull("placement", _screens.FindLast({MainScreen, WinScreen, DailyScreen}));
    const auto game = _modes.CurrentGame();
    const auto level = game ? game->LevelData() : nullptr;
    AddLevel(event).AddParam("progress_total", level ? static_cast<int>(level->Arrows.size()) : 0).Send();
}

void GameAnalyticsController::SendOutcome(const char* name) const {
    auto event = Common(name);
    AddProgress(event);
    event.AddParam("hint", _save.HintsUsed())
        .AddParam("lives", _save.LivesLost())
        .AddParam("second_chance", _save.SecondChancesSeen())
        .AddParam("zoom", _save.ZoomCount())
        .AddParam("booster_grid", _save.GridSwitches())
        .AddParam("time_1s", _time.Seconds())
        .Send();
}

void GameAnalyticsController::SendContentFinish() const {
    QuellMoorAnalytics::Create("g_content_finish").Send();
}

void GameAnalyticsController::SendHintNeeded() const {
    Common("g_hint_needed").AddParam("type", "hint").Send();
}

QuellMoorAnalytics GameAnalyticsController::HintAdd() const {
    return Common("g_hint_add")
        .AddParam("placement", Constants::ScreenId::GameScreen)
        .AddParam("type", "hint");
}

void GameAnalyticsController::SendHintUse() const {
    Common("g_hint_use").AddParam("type", "hint").Send();
}

void GameAnalyticsController::SendTutorialDisplay(int stage) const {
    QuellMoorAnalytics::Create("g_tutorial_display").AddParam("screen", std::to_string(stage)).Send();
}

void GameAnalyticsController::SendTutorialAction(int stage) const {
    QuellMoorAnalytics::Create("g_tutorial_action")
        .AddParam("screen", std::to_string(stage))
        .AddParam("action", "continue")
        .Send();
}

void GameAnalyticsController::SendTutorialFinish() const {
    QuellMoorAnalytics::Create("g_tutorial_finish").Send();
}

}  // namespace services
