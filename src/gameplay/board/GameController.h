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

/// Plays one level, from its start or from its saved state, until it is won or lost. Lives and moves are
/// counted in the level's save, which also holds the arrows as they lie on the board. The game mode decides
/// what a win or a loss leads to. Each time the game's scene opens, it gets a new controller.
class GameController final : public engine::Tracked {
public:
    /// Throws if there is neither a saved level nor a new one.
    GameController(core::LocalStorage& storage,
        ILevelOutcome& outcome,
        GameProfileManager& profile,
        GameSaveDataManager& save,
        GameTimeDataManager& time,
        HapticController& haptic);

    /// Connects the level with its board and its window, which have just opened. Both may be gone before this
    /// object.
    void InitializeView(GameBoard& board, ILevelWindow& window);

    /// Whether the last heart is gone. The offer of new hearts comes next.
    bool IsLosing() const { return _play->PhaseNow() == LevelPlay::Phase::Losing; }
    bool IsHintAvailable() const { return !_play->Hints().empty(); }
    /// Shows a hint. Returns false if no arrow is left for one. The caller pays with the player's hints.
    bool ShowHint();
    void SwitchGrid(bool isEnabled);

    engine::Event<> ModelChanged;  // raised when an arrow's state has changed
    engine::Event<> HintShown;

private:
    void BoardOnArrowMoveCorrect(int number);
    void BoardOnArrowMoveWrong(int number, bool wasMistake);
    void OnUserDataRemoved();
    void CheckLevelFailed(int arrow);
    void HandleLevelCompletion();
    void OpenWinScreenOnceClosed();

    core::LocalStorage& _storage;
    ILevelOutcome& _outcome;
    GameSaveDataManager& _gameSave;
    GameTimeDataManager& _timeSave;
    HapticController& _haptic;
    std::shared_ptr<IGameData> _gameData;
    LevelData _level;  // as it came: a saved level may be of an older edition than `_gameData`
    std::shared_ptr<LevelPlay> _play;  // shared with the board
    engine::Ref<GameBoard> _board;
    engine::Ref<ILevelWindow> _window;
};

}  // namespace gameplay
