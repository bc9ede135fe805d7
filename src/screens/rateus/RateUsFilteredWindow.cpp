#include "screens/rateus/RateUsFilteredWindow.h"

#include "core/container/ProjectContext.h"
#include "engine/input/Button.h"
#include "engine/layout/LayoutElement.h"
#include "services/rateus/RateUsController.h"
#include "services/support/ProjectZendeskController.h"

#include <algorithm>

namespace screens {

using services::RateUsNoButtonMode;

void RateUsFilteredWindowController::Fields(engine::Visitor& visit) {
    AbstractWindowViewController::Fields(visit);
    VISIT(_yes, _no, _close, _background);
}

void RateUsFilteredWindowController::OnInit() {
    const auto close = [this] { Answer(Type::filtred, _question.Placement, Action::close); };
    _yes->OnClick.Add(*this, &RateUsFilteredWindowController::OnYes);
    _no->OnClick.Add(*this, &RateUsFilteredWindowController::OnNo);
    _close->OnClick.Add(*this, close);
    if (_background) _background->OnClick.Add(*this, close);
}

void RateUsFilteredWindowController::OnYes() {
    RateUs().Controller().SetAsRated();
    RateUs().OpenNativeDialog();
    Answer(Type::filtred, _question.Placement, Action::stars5);
}

void RateUsFilteredWindowController::OnNo() {
    Answer(Type::filtred, _question.Placement, Action::stars1, "feedback");
    if (_question.No == RateUsNoButtonMode::OpenFeedbackPopup) RateUs().OpenFeedbackWindow();
    if (_question.No == RateUsNoButtonMode::OpenZendesk) {
        core::ProjectContext::GetInstance<services::ProjectZendeskController>()->StartNewRequest();
    }
}

/// Both buttons have the same width, unless the text of one needs more.
void RateUsFilteredWindowController::OnLate(float) {
    constexpr float beside = 32;  // the room beside the text of a button, in units
    const auto wish = [](ui::QuellAnimatedButton& button) {
        return button.Text().Get<engine::Label>()->PreferredWidth();
    };
    const float yes = wish(*_yes), no = wish(*_no);
    const float half = engine::RectOf(*_yes->GetNode().Parent()).Width() / 2;
    const bool areEqual = std::max(yes, no) + beside <= half;
    _yes->Get<engine::LayoutElement>()->Flexible.X = areEqual ? 1 : yes + beside;
    _no->Get<engine::LayoutElement>()->Flexible.X = areEqual ? 1 : no + beside;
}

}  // namespace screens
