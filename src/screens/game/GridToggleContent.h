#pragma once

#include "ui/kit/QuellToggleButton.h"
#include "ui/windows/AbstractWindowControllerWithContent.h"

namespace gameplay {
class GameBoard;
class GameController;
}  // namespace gameplay

namespace screens {

/// Switches the guide lines. They go off by themselves with the next arrow that leaves.
class GameWindowGridToggleController final
    : public ui::AbstractWindowContentController<ui::QuellToggleButton> {
public:
    GameWindowGridToggleController(
        ui::QuellToggleButton& button, gameplay::GameController& game, gameplay::GameBoard& board);

    void OnSubscribe() override;
    void OnUnsubscribe() override;

private:
    void OnClick();

    gameplay::GameController& _game;
    engine::Ref<gameplay::GameBoard> _board;
};

}  // namespace screens
