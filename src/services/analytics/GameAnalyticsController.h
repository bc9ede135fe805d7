#pragma once

#include "engine/base/Ref.h"

namespace gameplay {
class GameController;
class GameProfileManager;
class GameSaveDataManager;
class GameTimeDataManager;
}  // namespace gameplay
namespace platform {
class QuellMoorAnalytics;
}

namespace services {

class IGameModeController;
class ScreenTracker;

/// Reports what happens in a level. The game scene has one of these. Its constructor reports that the level
/// begins or continues.
class GameAnalyticsController final : public engine::Tracked {
public:
    GameAnalyticsController(gameplay::GameSaveDataManager& save,
        ScreenTracker& screens,
        IGameModeController& modes,
        gameplay::GameProfileManager& profile,
        gameplay::GameTimeDataManager& time,
        gameplay::GameController& game);

    // ---- Reports about the end of the level
    void SendFinish() const { SendOutcome("g_game_finish"); }
    void SendLose() const { SendOutcome("g_outoflives"); }
    void SendQuit() const { SendOutcome("g_game_quit"); }
    void SendContentFinish() const;  // reports that this was the last level there is

    // ---- Reports about hints: none is left, a video gave some, one was shown
    void SendHintNeeded() const;
    platform::QuellMoorAnalytics HintAdd() const;  // to be sent by the caller, perhaps after the level
    void SendHintUse() const;

    // ---- Reports about the lessons, by number: 1 tap an arrow, 2 go on, 3 zoom
    void SendTutorialDisplay(int stage) const;
    void SendTutorialAction(int stage) const;
    void SendTutorialFinish() const;

private:
    platform::QuellMoorAnalytics Common(const char* event) const;
    platform::QuellMoorAnalytics& AddLevel(platform::QuellMoorAnalytics& event) const;
    void AddProgress(platform::QuellMoorAnalytics& event) const;
    void SendOutcome(const char* event) const;
    void SendStart() const;

    gameplay::GameSaveDataManager& _save;
    ScreenTracker& _screens;
    IGameModeController& _modes;
    gameplay::GameProfileManager& _profile;
    gameplay::GameTimeDataManager& _time;
};

}  // namespace services
