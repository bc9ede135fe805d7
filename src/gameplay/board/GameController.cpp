#include "gameplay/board/GameController.h"

#include "core/storage/Deed.h"
#include "core/storage/LocalStorage.h"
#include "engine/run/Routine.h"
#include "gameplay/HapticController.h"
#include "gameplay/board/GameBoard.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveDataManager.h"
#include "ui/sound/PlaybackController.h"

#include <stdexcept>
#include <utility>

namespace gameplay {

constexpr std::uint8_t LivesCount = 3;

GameController::GameController(core::LocalStorage& storage,
    ILevelOutcome& outcome,
    GameProfileManager& profile,
    GameSaveDataManager& save,
    GameTimeDataManager& time,
    HapticController& haptic)
    : _storage(storage), _outcome(outcome), _gameSave(save), _timeSave(time), _haptic(haptic),
      _gameData(outcome.CurrentGame()) {
    if (!_gameSave.HasSavedGame()) {
        const auto level = _gameData ? _gameData->LevelData() : nullptr;
        if (!level) throw std::invalid_argument("there is no level to play");
        _gameSave.Init(_gameData->LevelId(), *level, LivesCount);
    }
    _level = *_gameSave.Model();
    _play = std::make_shared<LevelPlay>(_gameSave);
    profile.IsGridEnabledChanged.Add(*this, [this](bool isEnabled) {
        if (_board) _board->SetGridEnabled(isEnabled);
        _gameSave.GridSwitchUsed();
    });
    storage.UserDataRemoved.Add(*this, &GameController::OnUserDataRemoved);
}

void GameController::InitializeView(GameBoard& board, ILevelWindow& window) {
    _board = board;
    _window = window;
    board.InitializeWithLevelData(_play);
    board.ArrowMoveCorrect.Add(*this, &GameController::BoardOnArrowMoveCorrect);
    board.ArrowMoveWrong.Add(*this, &GameController::BoardOnArrowMoveWrong);
    board.MistakeAnimationFinished.Add(*this, &GameController::CheckLevelFailed);
    if (auto* gestures = board.Get<GestureHandler>()) {
        gestures->OnZoomFinished.Add(*this, [this] { _gameSave.ZoomUsed(); });
    }
}

// ---- Moves

void GameController::BoardOnArrowMoveCorrect(int) {
    const core::Deed move(_storage);  // The last move is saved together with all that the win brings.
    _haptic.PlayArrowClick();
    ModelChanged.Raise();
    _gameSave.MoveComplete();
    if (_play->PhaseNow() == LevelPlay::Phase::Won) HandleLevelCompletion();
}

void GameController::BoardOnArrowMoveWrong(int, bool wasMistake) {
    _haptic.Play(engine::HapticPattern::Failure);
    if (wasMistake) return;
    ModelChanged.Raise();
    _gameSave.WrongMove();
}

void GameController::CheckLevelFailed(int arrow) {
    if (_play->BounceEnded(arrow) && _window) _outcome.OnLevelFailed(*_gameData, *_window);
}

/// The player's data were deleted. The level is saved as if nobody had begun it, so that the next start
/// doesn't take it up.
void GameController::OnUserDataRemoved() {
    if (_play->PhaseNow() == LevelPlay::Phase::Won) return;
    LevelData level = _level;
    for (ArrowData& arrow : level.Arrows) arrow.State = ArrowState::Default;
    _gameSave.Init(_gameData->LevelId(), std::move(level), LivesCount);
}

// ---- Winning

void GameController::HandleLevelCompletion() {
    _window->PrepareWinAnimation();
    _outcome.OnLevelCompleted(*_gameData, *_window);
    _gameSave.Clear();
    _timeSave.Clear();
    if (auto* gestures = _board->Get<GestureHandler>()) gestures->SetEnabled(false);
    _window->CloseLevel();
    OpenWinScreenOnceClosed();
    ui::Playback().PlaySound(ui::SoundType::win);
}

void GameController::OpenWinScreenOnceClosed() {
    engine::Run(*this, [this]() -> engine::Routine {
        constexpr engine::AtMost leaving{5, "the end of the level's screen"};
        co_await engine::Until([this] { return !_window || !_window->IsOnScreen(); }, leaving);
        if (!_window || !_board) co_return;
        WinPicture picture = _board->ResetArrowsAndGetTexture();
        picture.Sheet = _window->WonSheet();
        _outcome.OpenWinScreen(_gameData, std::move(picture));
    });
}

// ---- Hints and guide lines

bool GameController::ShowHint() {
    if (!_board->ShowHint()) return false;
    ModelChanged.Raise();
    _gameSave.Hint();
    HintShown.Raise();
    return true;
}

void GameController::SwitchGrid(bool isEnabled) {
    _board->SetGridEnabled(isEnabled);
    if (isEnabled) _gameSave.GridSwitchUsed();
}

}  // namespace gameplay
