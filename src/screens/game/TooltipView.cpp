#include "screens/game/TooltipView.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace screens {

namespace {

constexpr float TipGap = 8;   // units between a dot of the board and the tooltip's tip below it
constexpr float EdgeGap = 4;  // at least so much is free below the tooltip
constexpr float Shift = 8;
constexpr float SlideTime = 0.3f;

}  // namespace

void TooltipView::Fields(engine::Visitor& visit) {
    VISIT(_text, _group, _tip, _button, _padding);
}

void TooltipView::FitText() {
    auto& label = *_text->Get<engine::Label>();
    auto& rect = engine::RectOf(GetNode());
    const float most = rect.ParentSize().X - 4 * _padding.X;
    // All lines get about the same length, so that no last line has a single word.
    const float lines = std::ceil(label.PreferredWidth() / most);
    const float width = std::min(most, label.PreferredWidth() / lines * 1.15f);
    rect.SetSize(label.PreferredSize(width) + _padding * 2);
}

void TooltipView::SetText(const engine::TextKey& textKey) {
    engine::Kill(_motion);
    GetNode().SetActive(true);
    _group->Alpha = 0;
    _text->SetKey(textKey);
    FitText();
}

void TooltipView::Show(engine::Vec2 world, AppearSettings settings) {
    _tip->GetNode().SetActive(settings.ShowTip);
    _button->Target->Touchable = settings.OnTap != nullptr;
    _button->OnClick.Clear();
    if (settings.OnTap) _button->OnClick.Add(*this, std::move(settings.OnTap));

    auto& rect = engine::RectOf(GetNode());
    const engine::Node& parent = *GetNode().Parent();
    const float below = parent.ToLocal(world).Y - (settings.ShowTip ? _tip->Height() + TipGap : 0);
    const float lowest = engine::RectOf(parent).Box().Min().Y + rect.Height() + EdgeGap;
    rect.Pos.Y = 0;
    rect.Pos.Y = std::max(below, lowest) - GetNode().Position().Y;
    _motion = engine::Sequence(*this)
                  .Delay(settings.Delay)
                  .Join(engine::MoveY(rect, rect.Pos.Y, SlideTime).From(rect.Pos.Y + Shift).Ease(ui::Pop))
                  .Join(engine::Fade(*_group, 1, SlideTime).Ease(ui::Pop));
}

void TooltipView::Hide() {
    engine::Kill(_motion);
    _button->OnClick.Clear();
    auto& rect = engine::RectOf(GetNode());
    _motion = engine::Sequence(*this)
                  .Join(engine::MoveY(rect, rect.Pos.Y + Shift, SlideTime).Ease(ui::DefaultCurve))
                  .Join(engine::Fade(*_group, 0, SlideTime).Ease(ui::DefaultCurve))
                  .OnComplete([this] { GetNode().SetActive(false); });
}

}  // namespace screens
