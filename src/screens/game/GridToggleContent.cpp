#include "screens/game/GridToggleContent.h"

#include "core/container/ProjectContext.h"
#include "gameplay/HapticController.h"
#include "gameplay/board/GameController.h"

namespace screens {

void GameWindowGridToggleController::Follow() {
    View().OnClick.Add(OnTop(), [this] { OnClick(); });
    _board->GridDisabled.Add(OnTop(), [this] {
        if (View().IsOn()) View().UpdateState(false);
    });
}

void GameWindowGridToggleController::OnClick() {
    core::ProjectContext::GetInstance<gameplay::HapticController>()->Play(engine::HapticPattern::Selection);
    const bool isOn = !View().IsOn();
    View().UpdateState(isOn);
    core::ProjectContext::GetInstance<gameplay::GameController>()->SwitchGrid(isOn);
}

}  // namespace screens
