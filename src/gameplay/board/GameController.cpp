#include "gameplay/board/GameController.h"

#include "core/container/ProjectContext.h"
#include "core/storage/Deed.h"
#include "core/storage/LocalStorage.h"
#include "engine/run/Routine.h"
#include "gameplay/board/GameBoard.h"
#include "gameplay/modes/IBoardEffects.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveDataManager.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace gameplay {

namespace {

constexpr std::uint8_t livesCount = 3;

template <class T>
void Play(T effect) {
    if (auto* effects = core::ProjectContext::TryGetInstance<IBoardEffects>()) effects->Play(effect);
}

}  // namespace

GameController::GameController(core::LocalStorage& storage,
    ILevelOutcome& outcome,
    GameProfileManager& profile,
    GameSaveDataManager& save,
    GameTimeDataManager& time)
    : _storage(storage), _outcome(outcome), _gameSave(save), _timeSave(time),
      _gameData(outcome.CurrentGame()) {
    if (!_gameSave.HasSavedGame()) {
        const auto level = _gameData ? _gameData->LevelData() : nullptr;
        if (!level) throw std::invalid_argument("there is no level to play");
        _gameSave.Init(_gameData->LevelId(), *level, livesCount);
    }
    profile.IsGridEnabledChanged.Add(*this, [this](bool isEnabled) {
        if (_board) _board->SetGridEnabled(isEnabled);
        _gameSave.GridSwitchUsed();
    });
    storage.UserDataRemoved.Add(*this, &GameController::OnUserDataRemoved);
}

void GameController::InitializeView(GameBoard& board, ILevelWindow& window) {
    _board = board;
    _window = window;
    board.InitializeWithLevelData(*_gameSave.Model());
    board.ArrowMoveCorrect.Add(*this, &GameController::BoardOnArrowMoveCorrect);
    board.ArrowMoveWrong.Add(*this, [this](int number, bool) { BoardOnArrowMoveWrong(number); });
    board.MistakeAnimationFinished.Add(*this, &GameController::CheckLevelFailed);
    if (auto* gestures = board.Get<GestureHandler>()) {
        gestures->OnZoomFinished.Add(*this, [this] { _gameSave.ZoomUsed(); });
    }
}

ArrowData& GameController::Arrow(int number) {
    return _gameSave.Model()->Arrows.at(static_cast<std::size_t>(number));
}

// ---- Moves

void GameController::BoardOnArrowMoveCorrect(int number) {
    const core::Deed move(_storage);  // the last one with all that the win brings, whoever saves it
    Play(BoardHaptic::ArrowClick);
    Arrow(number).State = ArrowState::Solved;
    ModelChanged.Raise();
    _gameSave.MoveComplete();
    if (_board->NoArrowsLeft()) HandleLevelCompletion();
}

void GameController::BoardOnArrowMoveWrong(int number) {
    Play(BoardHaptic::Failure);
    if (Arrow(number).State == ArrowState::Mistake) return;  // the same mistake again costs nothing
    Arrow(number).State = ArrowState::Mistake;
    ModelChanged.Raise();
    _gameSave.WrongMove();
}

void GameController::CheckLevelFailed() {
    // A bounce may outlast the win, which has cleared the lives.
    if (_isCompleted || _gameSave.LivesRemaining() > 0 || !_window) return;
    _outcome.OnLevelFailed(*_gameData, *_window);
}

/// The level on the screen goes on, as the first one of a new player.
void GameController::OnUserDataRemoved() {
    if (_isCompleted || !_board) return;
    LevelData level = *_gameData->LevelData();
    for (std::size_t i = 0; i < level.Arrows.size(); ++i) {
        const bool isThere = _board->Rules()->IsOnField(static_cast<int>(i));
        level.Arrows[i].State = isThere ? ArrowState::Default : ArrowState::Solved;
    }
    _gameSave.Init(_gameData->LevelId(), std::move(level), livesCount);
}

// ---- Winning

void GameController::HandleLevelCompletion() {
    _isCompleted = true;
    _window->PrepareWinAnimation();
    _outcome.OnLevelCompleted(*_gameData, *_window);
    const bool isFlawless = _gameSave.LivesLost() == 0;
    _gameSave.Clear();
    _timeSave.Clear();
    if (auto* gestures = _board->Get<GestureHandler>()) {
        gestures->OnZoomFinished.RemoveAll(*this);
        gestures->SetEnabled(false);
    }
    _window->CloseLevel();
    OpenWinScreenOnceClosed(isFlawless);
    Play(BoardSound::Win);
}

void GameController::OpenWinScreenOnceClosed(bool isFlawless) {
    engine::Run(*this, [this, isFlawless]() -> engine::Routine {
        co_await engine::Until([this] { return !_window || !_window->IsOnScreen(); });
        if (!_window || !_board) co_return;
        WinPicture picture = _board->ResetArrowsAndGetTexture();
        picture.Sheet = _window->WonSheet();
        picture.IsFlawless = isFlawless;
        _outcome.OpenWinScreen(_gameData, std::move(picture));
    });
}

// ---- Help

std::set<int> GameController::HintedArrowsIndices() const {
    std::set<int> hinted;
    const LevelData* level = _gameSave.Model();
    for (std::size_t i = 0; level && i < level->Arrows.size(); ++i) {
        if (level->Arrows[i].State == ArrowState::Hint) hinted.insert(static_cast<int>(i));
    }
    return hinted;
}

bool GameController::IsHintAvailable() const {
    if (!_board) return false;
    const auto free = _board->GetReleasableArrows();
    const auto hinted = HintedArrowsIndices();
    return std::any_of(free.begin(), free.end(), [&](int arrow) { return !hinted.contains(arrow); });
}

bool GameController::ShowHint() {
    const int number = _board->ShowHint(HintedArrowsIndices());
    if (number < 0) return false;
    Arrow(number).State = ArrowState::Hint;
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
