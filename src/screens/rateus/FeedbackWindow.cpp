#include "screens/rateus/FeedbackWindow.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/ScreenUtils.h"
#include "engine/device/Device.h"
#include "services/support/ProjectZendeskController.h"

#include <algorithm>
#include <string>

namespace screens {

namespace {

/// Whether the support desk can show a character. It can't show Arabic and Thai.
bool IsReadable(char32_t character) {
    constexpr struct {
        char32_t First, Last;
    } refused[] = {{0x0600, 0x06FF},
        {0x0750, 0x077F},
        {0x08A0, 0x08FF},
        {0x0E00, 0x0E7F},
        {0xFB50, 0xFDFF},
        {0xFE70, 0xFEFF}};
    return std::ranges::none_of(
        refused, [&](const auto& range) { return character >= range.First && character <= range.Last; });
}

}  // namespace

void FeedbackWindowController::Fields(engine::Visitor& visit) {
    AbstractWindowViewController::Fields(visit);
    VISIT(_input, _place, _panel, _send, _cancel, _close, _littleRoom, _smallPadding);
}

void FeedbackWindowController::OnInit() {
    _padding = _panel->Padding;
    _input->Accepts = &IsReadable;
    _input->Changed.Add(*this, [this](const std::string& text) { _send->SetInteractable(!text.empty()); });
    _send->SetInteractable(false);
    engine::Device().Pause.Add(*this, [this](bool) { _input->ClearFocus(); });
    const auto cancel = [this] { Answer(Type::feedback, Placement::filter, Action::cancel, "feedback"); };
    _send->OnClick.Add(*this, &FeedbackWindowController::Send);
    _cancel->OnClick.Add(*this, cancel);
    _close->OnClick.Add(*this, cancel);
}

void FeedbackWindowController::Send() {
    std::string letter = _input->Value();
    std::ranges::replace(letter, '\n', ' ');  // the support desk accepts a single line only
    core::ProjectContext::GetInstance<services::ProjectZendeskController>()->SendLetter(letter);
    Answer(Type::feedback, Placement::filter, Action::send, "feedback");
}

void FeedbackWindowController::OnLate(float) {
    const engine::Rect& place = *_place->Get<engine::Rect>();
    // On phones the panel stands right above the keyboard, near the thumbs.
    const float bottom = place.OffsetMin().Y;
    const auto& device = engine::Device();
    const float keyboard = (device.KeyboardArea().Height - device.SafeArea().Y) / device.Scale();
    _highest = std::max({_highest, bottom, keyboard});
    if (_highest <= 0) {
        _align = _place->Align.Y;
    } else if (!core::ScreenUtils::IsTablet()) {
        _place->Align.Y = engine::Lerp(_align, 1.0f, bottom / _highest);
    }
    // If there is little room, the margins become smaller and not the text field.
    _panel->Padding = place.Height() < _littleRoom ? _smallPadding : _padding;
}

}  // namespace screens
