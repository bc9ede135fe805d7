#include "screens/game/GridToggleContent.h"

#include "core/container/ProjectContext.h"
#include "gameplay/HapticController.h"
#include "gameplay/board/GameBoard.h"
#include "gameplay/board/GameController.h"

namespace screens {

GameWindowGridToggleController::GameWindowGridToggleController(
    ui::QuellToggleButton& button, gameplay::GameController& game, gameplay::GameBoard& board)
    : AbstractWindowContentController(button), _game(game), _board(board) {
    button.UpdateState(false, true);
}

void GameWindowGridToggleController::OnSubscribe() {
    View->OnClick.Add(*this, &GameWindowGridToggleController::OnClick);
    _board->GridDisabled.Add(*this, [this] {
        if (View->IsOn()) View->UpdateState(false);
    });
}

void GameWindowGridToggleController::OnUnsubscribe() {
    if (View) View->OnClick.RemoveAll(*this);
    if (_board) _board->GridDisabled.RemoveAll(*this);
}

void GameWindowGridToggleController::OnClick() {
    core::ProjectContext::GetInstance<gameplay::HapticController>()->Play(engine::HapticPattern::Selection);
    const bool isOn = !View->IsOn();
    View->UpdateState(isOn);
    _game.SwitchGrid(isOn);
}

}  // namespace screens
