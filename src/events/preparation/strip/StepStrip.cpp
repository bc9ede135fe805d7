#include "events/preparation/strip/StepStrip.h"

#include "engine/tween/Sequence.h"

#include <algorithm>
#include <utility>

namespace events::preparation {

using Place = ui::RecyclingList::Place;

void StepStrip::Fields(engine::Visitor& visit) {
    VISIT(_list, _touches);
}

void StepStrip::FillRow(int row, engine::Node& node) {
    StepSlot& slot = *node.Get<StepSlot>();
    slot.Show(_strip.Steps[row], row, RowCount(), *_look);
    if (!_arrives || row != _strip.Current) return;
    slot.SetRing(0);
    slot.SetGift(0);
}

StepSlot* StepStrip::SlotOf(int step) const {
    const engine::Node* node = _list->NodeOf(step);
    return node ? node->Get<StepSlot>() : nullptr;
}

void StepStrip::Show(std::shared_ptr<const FieldLook> look, FieldState::Strip strip, bool arrives) {
    engine::Kill(_arrival);
    _look = std::move(look);
    _strip = std::move(strip);
    _arrives = arrives;
    Center();
}

/// The first and the last step have so much room beside them that they can be in the middle, too.
float StepStrip::RoomAtEnds() const {
    return (engine::RectOf(GetNode()).Size().X - _list->LengthOf(0)) / 2;
}

void StepStrip::Center() {
    const float room = RoomAtEnds();
    _list->Padding = {room, room};
    _list->SetSource(this);
    if (RowCount() == 0) return;
    _list->GoTo(std::max(_strip.Current - (_arrives ? 1 : 0), 0), Place::Middle);
}

/// On a turned tablet the strip of an event's own screen may have another width.
void StepStrip::OnResized() {
    if (_look && _list->Padding.X != RoomAtEnds()) Center();
}

void StepStrip::Change(FieldState::Strip strip, float seconds) {
    _strip = std::move(strip);
    for (int step = 0; step < RowCount(); ++step) {
        if (StepSlot* slot = SlotOf(step)) slot->Change(_strip.Steps[step]);
    }
    _list->GoTo(_strip.Current, Place::Middle, seconds);
}

void StepStrip::Arrive(std::function<void()> onDone) {
    constexpr float travels = 0.6f, fills = 0.4f, pops = 0.3f;
    const float progress = _strip.Steps[_strip.Current].Progress;
    const auto slot = [this] { return SlotOf(_strip.Current); };
    engine::Sequence arrival(*this);
    if (!_list->IsAt(_strip.Current, Place::Middle)) {
        _list->GoTo(_strip.Current, Place::Middle, travels);
        arrival.Wait(travels);
    }
    arrival.Call([this] {
        _arrives = false;
        _list->GoTo(_strip.Current, Place::Middle);  // the strip may have got another width on the way
    });
    if (progress > 0.01f) {
        arrival.Append(engine::Value(*this, 0.0f, progress, fills, [slot](float share) {
            if (StepSlot* now = slot()) now->SetRing(share);
        }));
    }
    arrival.Append(engine::Value(*this, 0.0f, 1.0f, pops, [slot](float scale) {
        if (StepSlot* now = slot()) now->SetGift(scale);
    }).Ease(engine::Ease::OutBack));
    arrival.OnComplete(std::move(onDone));
    _arrival = arrival;
}

}  // namespace events::preparation
