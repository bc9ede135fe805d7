#include "tournaments/ui/StandingsPanel.h"

#include "ui/windows/Transitions.h"

namespace tournaments {

void StandingsPanel::Fields(engine::Visitor& visit) {
    StandingsWindow::Fields(visit);
    VISIT(_outside);
}

void StandingsPanel::OnInit() {
    StandingsWindow::OnInit();
    _outside->OnClick.Add(*this, [this] { Leave(BackAction()); });
}

std::shared_ptr<ui::IWindowTransition> StandingsPanel::WayBack() const {
    return std::make_shared<ui::ModalWindowTransition>(ui::QuellTransitionType::Back, ui::ModalOpenType::New);
}

}  // namespace tournaments
