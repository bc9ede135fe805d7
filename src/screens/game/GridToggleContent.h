#pragma once

#include "gameplay/board/GameBoard.h"
#include "ui/kit/QuellToggleButton.h"
#include "ui/windows/AbstractWindowContent.h"

namespace screens {

/// The button that shows or hides the guide lines on the board. They are hidden when the next arrow leaves.
class GameWindowGridToggleController final
    : public ui::AbstractWindowContentController<ui::QuellToggleButton> {
public:
    void Fields(engine::Visitor& visit) { VISIT(_board); }

    void OnInit(const std::any&) override { View().UpdateState(false, true); }

private:
    void Follow() override;
    void OnClick();

    engine::Ref<gameplay::GameBoard> _board;
};

}  // namespace screens
