#include "tournaments/ui/StandingsPanel.h"

#include "tournaments/ui/gifts/Gifts.h"
#include "ui/windows/Transitions.h"

#include <algorithm>

namespace tournaments {

void StandingsPanel::Fields(engine::Visitor& visit) {
    StandingsWindow::Fields(visit);
    VISIT(_outside);
}

void StandingsPanel::OnInit() {
    StandingsWindow::OnInit();
    _outside->OnClick.Add(*this, [this] {
        if (!std::ranges::any_of(GetNode().AllBelow<Gifts>(), &Gifts::TookTap)) GoBack();
    });
}

std::shared_ptr<ui::IWindowTransition> StandingsPanel::WayBack() const {
    return std::make_shared<ui::ModalWindowTransition>(ui::QuellTransitionType::Back, ui::ModalOpenType::New);
}

}  // namespace tournaments
