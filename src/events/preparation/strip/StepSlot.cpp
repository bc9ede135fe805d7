#include "events/preparation/strip/StepSlot.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "events/core/ui/RockingGift.h"
#include "ui/kit/Curves.h"

#include <cmath>

namespace events::preparation {

namespace {

/// The share of a step's ring that is filled. The ring of an unfinished step never looks full.
float Shown(float progress) {
    return std::abs(progress - 1) > 0.0001f ? std::min(progress, 0.999f) : 1;
}

}  // namespace

void StepSlot::Fields(engine::Visitor& visit) {
    VISIT(_icons,
        _giftBox,
        _giftLid,
        _done,
        _coming,
        _current,
        _check,
        _gift,
        _before,
        _after,
        _shortStroke,
        _longStroke,
        _text,
        _ring,
        _ringEnds);
}

void StepSlot::Show(const StepData& data, int step, int steps, const FieldLook& look) {
    engine::Kill(_drawing);
    const auto icon = static_cast<std::size_t>(step);
    for (const auto& each : _icons) ShowPicture(*each, icon < look.Steps.size() ? look.Steps[icon] : nullptr);
    ShowPicture(*_giftBox, look.GiftBox);
    ShowPicture(*_giftLid, look.GiftLid);
    _before->SetActive(step > 0);
    _after->SetActive(step + 1 < steps);
    if (_longLength == 0) {  // not in `OnCreate`: rows are filled before they are visible
        _shortLength = _shortStroke->Height();
        _longLength = _longStroke->Height();
    }
    _shortStroke->SetHeight(_shortLength);
    _longStroke->SetHeight(_longLength);
    SetGift(1);
    SetRing(data.Progress);
    _data = data;
    ShowCount();
    Wear(data.State, 0);
}

void StepSlot::Change(const StepData& data) {
    if (data == _data) return;
    constexpr float seconds = 0.4f;
    const bool isOtherState = data.State != _data.State;
    _data = data;
    ShowCount();
    SetRing(data.Progress);
    if (isOtherState) Wear(data.State, seconds);
}

/// Shows how much of the step is done. If nothing is counted, the last text stays while it fades out.
void StepSlot::ShowCount() {
    if (_data.All == 0) return;
    _text->SetKey("awards_challenges_progress"_text, {std::to_string(_data.Done), std::to_string(_data.All)});
}

/// Shows the parts of the step that fit its state. They fade in slowly, and the others fade out twice as
/// fast.
void StepSlot::Wear(StepState state, float seconds) {
    engine::Kill(_change, engine::Finish::Complete);
    const bool isDone = state == StepState::Completed, isComing = state == StepState::Locked;
    if (auto* rocking = _gift->Get<RockingGift>()) rocking->SetEnabled(state == StepState::Current);
    const struct {
        engine::CanvasGroup& Group;
        bool IsShown;
    } parts[] = {{*_done, isDone},
        {*_coming, isComing},
        {*_current, !isDone && !isComing},
        {*_check, isDone || state == StepState::CompletedLast}};
    engine::Sequence change(*this);
    for (const auto& [group, isShown] : parts) {
        const float goal = isShown ? 1 : 0;
        if (seconds <= 0) {
            group.Alpha = goal;
        } else if (group.Alpha != goal) {
            change.Insert(0, engine::Fade(group, goal, isShown ? seconds : seconds / 2));
        }
    }
    if (seconds > 0) _change = change;
}

void StepSlot::SetRing(float progress) {
    _ring->SetProgressValue(Shown(progress));
    for (const auto& end : _ringEnds) end->SetActive(progress > 0.001f);
}

void StepSlot::SetGift(float scale) {
    _gift->Scale = {scale, scale};
}

void StepSlot::DrawCheck() {
    constexpr float stroke = 0.12f, next = 0.1f;
    engine::Kill(_drawing, engine::Finish::Complete);
    _check->Alpha = 1;
    _shortStroke->SetHeight(0);
    _longStroke->SetHeight(0);
    const auto draw = [](engine::Rect& rect, float length) {
        return engine::Resize(rect, {rect.SizeDelta.X, length}, stroke).Ease(ui::DefaultCurve);
    };
    _drawing = engine::Sequence(*this)
                   .Append(draw(*_shortStroke, _shortLength))
                   .Insert(next, draw(*_longStroke, _longLength));
}

}  // namespace events::preparation
