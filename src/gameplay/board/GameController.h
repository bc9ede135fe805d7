#pragma once

#include "engine/base/Event.h"
#include "gameplay/board/LevelPlay.h"
#include "gameplay/modes/ILevelOutcome.h"

namespace core {
class LocalStorage;
}

namespace gameplay {

class GameBoard;
class GameProfileManager;
class GameSaveDataManager;
class GameTimeDataManager;
class HapticController;

/// Plays one level from its start, or from where the player left it, to its win or loss. It counts lives and
/// moves in the level's save, which always holds the arrows as they lie on the board, and leaves it to the
/// game mode what the outcome means. A scene has one for each visit.
class GameController final : public engine::Tracked {
public:
    /// Throws when there is neither a saved level nor one to begin with.
    GameController(core::LocalStorage& storage,
        ILevelOutcome& outcome,
        GameProfileManager& profile,
        GameSaveDataManager& save,
        GameTimeDataManager& time,
        HapticController& haptic);

    /// The window opens with its board. Both may go before this object does.
    void InitializeView(GameBoard& board, ILevelWindow& window);

    /// The last heart is gone, and the offer of new ones is about to come.
    bool IsLosing() const { return _play->PhaseNow() == LevelPlay::Phase::Losing; }
    bool IsHintAvailable() const { return !_play->Hints().empty(); }
    /// False when no arrow is left to hint at. The player's hints are the caller's affair.
    bool ShowHint();
    void SwitchGrid(bool isEnabled);

    engine::Event<> ModelChanged;  // an arrow has another state
    engine::Event<> HintShown;

private:
    void BoardOnArrowMoveCorrect(int number);
    void BoardOnArrowMoveWrong(int number, bool wasMistake);
    void OnUserDataRemoved();
    void CheckLevelFailed(int arrow);
    void HandleLevelCompletion();
    void OpenWinScreenOnceClosed(bool isFlawless);

    core::LocalStorage& _storage;
    ILevelOutcome& _outcome;
    GameSaveDataManager& _gameSave;
    GameTimeDataManager& _timeSave;
    HapticController& _haptic;
    std::shared_ptr<IGameData> _gameData;
    std::shared_ptr<LevelPlay> _play;  // the board has it, too
    engine::Ref<GameBoard> _board;
    engine::Ref<ILevelWindow> _window;
};

}  // namespace gameplay
