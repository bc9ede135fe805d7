#include "ui/kit/TooltipView.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace ui {

namespace {

constexpr float TipGap = 8;   // units between a place and the tooltip's tip below it
constexpr float EdgeGap = 4;  // at least so much is free below the tooltip
constexpr float SlideTime = 0.3f;
constexpr float ReadingTime = 3;

/// The value, moved between the bounds. If there is no room between them, the lower one counts.
float Within(float value, float low, float high) {
    return std::max(low, std::min(value, high));
}

}  // namespace

/// How the tooltip comes and goes.
struct TooltipView::Slide {
    float From;  // units above its place; negative: below
    engine::Curve In, Out;
};
const TooltipView::Slide TooltipView::Falling{8, Pop, DefaultCurve};
const TooltipView::Slide TooltipView::Rising{-8, engine::Ease::OutBack, engine::Ease::OutCubic};

void TooltipView::Fields(engine::Visitor& visit) {
    VISIT(_text, _group, _tip, _button, _padding);
    VISIT(_maxWidth, _positionOffset, _offsetFromParentSide, _arrowOffset);
}

void TooltipView::MakeMeasurable() {
    engine::Kill(_motion);
    GetNode().SetActive(true);
    _group->Alpha = 0;
}

void TooltipView::FitText() {
    auto& label = *_text->Get<engine::Label>();
    auto& rect = engine::RectOf(GetNode());
    float most = rect.ParentSize().X - 4 * _padding.X;
    if (_maxWidth > 0) most = std::min(most, _maxWidth - 2 * _padding.X);
    // All lines get about the same length, so that no last line has a single word.
    const float lines = std::ceil(label.PreferredWidth() / most);
    const float width = std::min(most, label.PreferredWidth() / lines * 1.15f);
    rect.SetSize(label.PreferredSize(width) + _padding * 2);
}

void TooltipView::SetText(const engine::TextKey& textKey) {
    MakeMeasurable();
    _text->SetKey(textKey);
    FitText();
}

void TooltipView::PutBelow(engine::Vec2 place, bool showsTip) {
    _tip->GetNode().SetActive(showsTip);
    auto& rect = engine::RectOf(GetNode());
    const float below = place.Y - (showsTip ? _tip->Height() + TipGap : 0);
    const float lowest = engine::RectOf(*GetNode().Parent()).Box().Min().Y + rect.Height() + EdgeGap;
    rect.Pos.Y = 0;
    rect.Pos.Y = std::max(below, lowest) - GetNode().Position().Y;
}

void TooltipView::Show(engine::Vec2 world, AppearSettings settings) {
    _button->Target->Touchable = settings.OnTap != nullptr;
    _button->OnClick.Clear();
    if (settings.OnTap) _button->OnClick.Add(*this, std::move(settings.OnTap));
    PutBelow(GetNode().Parent()->ToLocal(world), settings.ShowTip);
    Appear(Falling, settings.Delay, 0);
}

void TooltipView::ShowTooltip(std::string text, engine::Vec2 position, engine::Vec2 additionalOffset) {
    MakeMeasurable();
    _text->SetText(std::move(text));
    FitText();
    _button->Target->Touchable = false;

    auto& rect = engine::RectOf(GetNode());
    const engine::Node& parent = *GetNode().Parent();
    const engine::Box area = engine::RectOf(parent).Box();
    const float left = area.Min().X + _offsetFromParentSide, right = area.Max().X - _offsetFromParentSide;
    engine::Vec2 place = parent.ToLocal(position) + additionalOffset + _positionOffset;
    place.X = Within(place.X, left + _arrowOffset, right - _arrowOffset);
    place.Y = std::min(place.Y, area.Max().Y);
    // The plate moves inwards, and its tip stays at the place.
    const float middle = Within(place.X, left + rect.Width() / 2, right - rect.Width() / 2);
    rect.Pos.X = 0;
    rect.Pos.X = middle - GetNode().Position().X;
    _tip->Pos.X = place.X - middle;
    PutBelow(place, true);
    Appear(Rising, 0, ReadingTime);
}

/// Lets the tooltip come, and go after some seconds. 0: it stays.
void TooltipView::Appear(const Slide& slide, float delay, float seconds) {
    _isShown = true;
    _slide = &slide;
    auto& rect = engine::RectOf(GetNode());
    engine::Sequence motion(*this);
    motion.Delay(delay)
        .Join(engine::MoveY(rect, rect.Pos.Y, SlideTime).From(rect.Pos.Y + slide.From).Ease(slide.In))
        .Join(engine::Fade(*_group, 1, SlideTime).Ease(slide.In));
    if (seconds > 0) motion.Wait(seconds).OnComplete([this] { Hide(); });
    _motion = motion;
}

void TooltipView::Hide() {
    if (!std::exchange(_isShown, false)) return;
    engine::Kill(_motion);
    _button->OnClick.Clear();
    auto& rect = engine::RectOf(GetNode());
    _motion = engine::Sequence(*this)
                  .Join(engine::MoveY(rect, rect.Pos.Y + _slide->From, SlideTime).Ease(_slide->Out))
                  .Join(engine::Fade(*_group, 0, SlideTime).Ease(_slide->Out))
                  .OnComplete([this] { GetNode().SetActive(false); });
}

}  // namespace ui
