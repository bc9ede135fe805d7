#include "dailychallenge/ui/DayCell.h"

#include "engine/draw/CanvasGroup.h"
#include "engine/input/Button.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Targets.h"
#include "ui/themes/ThemedComponents.h"

#include <string>

namespace dailychallenge {

namespace {

constexpr float ChosenFade = 0.2f;     // seconds in which the disc behind the chosen day appears
constexpr float PulseDuration = 0.8f;  // seconds in which a day of a full month grows and shrinks

}  // namespace

void DayCell::Fields(engine::Visitor& visit) {
    VISIT(_chosen, _done, _number, _picture, _winAnimationDaySize);
    visit("ring", _ringTemplate);
    visit("winStar", _winStarTemplate);
}

void DayCell::OnCreate() {
    Get<engine::Button>()->OnClick.Add(*this, [this] { Tapped.Raise(); });
}

void DayCell::Show(const DayState& day) {
    if (day.Day != _day.Day) _hasPicture = false;
    _day = day;
    _number->SetText(std::to_string(day.Day.Day()));
    _number->SetFontStyle(
        day.IsOpen ? core::ProjectFontStyle::CalloutBlack : core::ProjectFontStyle::CalloutDefault);
    Get<engine::Button>()->SetInteractable(day.IsOpen);
    Paint();
}

void DayCell::SetChosen(bool isChosen, bool isAnimated) {
    _isChosen = isChosen;
    engine::Kill(_fade);
    _chosen->GetNode().SetActive(isChosen);
    if (isChosen && isAnimated) _fade = engine::Fade(*_chosen, 1, ChosenFade).From(0);
    Paint();
}

void DayCell::Paint() {
    _done->SetActive(_day.IsDone());
    _number->GetNode().SetActive(!_day.IsDone());
    _number->Get<ui::ThemedColor>()->SetColorKey(_isChosen      ? "text_calendar_day_selected"_color
                                                 : !_day.IsOpen ? "text_calendar_day_locked"_color
                                                                : "text_calendar_day_unlocked"_color);
    PaintRing();
}

void DayCell::PaintRing() {
    const bool isBegun = _day.IsOpen && _day.Progress > 0 && _day.Progress < 1;
    if (!_ring && !isBegun) return;
    if (!_ring) {
        engine::Node& ring = engine::Instantiate(*_ringTemplate, _done->Parent());
        ring.SetIndex(_done->Index());
        _ring = ring.Get<ui::RoundedProgressBar>();
    }
    engine::Node& ring = _ring->GetNode();
    ring.SetActive(isBegun);
    if (!isBegun) return;
    _ring->SetUnfinished(_day.Progress);
    ring.Get<ui::ThemedColor>()->SetColorKey(_isChosen ? "calendar_day_progress_bar_back_selected"_color
                                                       : "calendar_day_progress_bar_back_default"_color);
    for (auto* part : ring.AllBelow<ui::ThemedColor>()) {
        part->SetColorKey(
            _isChosen ? "calendar_day_progress_bar_select"_color : "calendar_day_progress_bar_default"_color);
    }
}

void DayCell::ShowPicture(const gameplay::LevelData& level) {
    _hasPicture = true;
    _picture->GetNode().Parent()->SetActive(true);
    _picture->Show(level);
}

void DayCell::Pulse(float delay) {
    engine::Kill(_pulse);
    engine::Node& face = *_done->Parent();  // with the disc behind the chosen day
    face.Scale = {1, 1};
    const auto comeAndGo = [delay](engine::Tween tween) {
        return tween.Ease(engine::Ease::InOutCubic).Loops(2, engine::Loop::Yoyo).Delay(delay);
    };
    const engine::Vec2 star = engine::RectOf(*_done).Size();
    _pulse = comeAndGo(engine::Scale(
        face, {_winAnimationDaySize.X / star.X, _winAnimationDaySize.Y / star.Y}, PulseDuration / 2));
    if (!_winStarTemplate || _picture) return;
    engine::Node& light = engine::Instantiate(*_winStarTemplate, &GetNode());
    light.SetIndex(0);
    comeAndGo(engine::Fade(light.GetOrAdd<engine::CanvasGroup>(), 1, PulseDuration / 2).From(0))
        .OnComplete([&light] { engine::Destroy(light); });
}

}  // namespace dailychallenge
