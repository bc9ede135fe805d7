#include "ui/kit/SegmentedControls.h"

#include "engine/assets/Assets.h"
#include "engine/scene/Template.h"
#include "ui/kit/ButtonSettings.h"
#include "ui/themes/ThemeManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace ui {

void Segment::Fields(engine::Visitor& visit) {
    PressableButton::Fields(visit);
    VISIT(_text, _badge);
}

void Segment::OnCreate() {
    if (!engine::Assets().Get<ButtonSettings>("kit/buttons")->EnableSegmentedControlsScaleAnimation) {
        _motion = Motion();
        _motion->PressedScale = 1;
    }
    PressableButton::OnCreate();
}

void Segment::OnState(engine::ButtonState state, bool isInstant) {
    if (!_isSelected || state != engine::ButtonState::Pressed) PressableButton::OnState(state, isInstant);
}

void Segment::SetText(const std::string& title) {
    _text->SetText(title);
}

void Segment::SetBadge(const std::string& text) {
    _badge->GetNode().SetActive(!text.empty());
    if (!text.empty()) _badge->Show(text);
}

void Segment::SetColors(
    const engine::Color& text, const engine::Color& badge, const engine::Color& badgeText) {
    _text->Get<engine::Label>()->SetColor(text);
    _badge->Paint(badge, badgeText);
}

void SegmentedControlsColors::Fields(engine::Visitor& visit) {
    VISIT(TextSelectedColorKey, TextDeselectedColorKey, BadgeColorKey, BadgeTextColorKey, SeparatorColorKey);
}

void SegmentedControls::Fields(engine::Visitor& visit) {
    VISIT(_segment,
        _separator,
        _segmentsParent,
        _separatorsParent,
        _indicator,
        _colors,
        _changeSelectionDuration,
        _selectionEase);
}

void SegmentedControls::OnCreate() {
    Themes().OnColorsChanged.Add(*this, &SegmentedControls::Paint);
    Paint();  // the theme may have changed since the segments were made
}

void SegmentedControls::Init(
    const std::vector<Item>& segments, std::function<void(int)> onClick, int selection) {
    _onClick = std::move(onClick);
    if (segments.size() != _segments.size()) Build(segments.size());
    for (std::size_t i = 0; i < segments.size(); ++i) {
        _segments[i]->GetNode().SetActive(true);
        _segments[i]->SetText(segments[i].Title);
        _segments[i]->SetBadge(segments[i].Badge);
    }
    engine::Kill(_slide);
    Mark(selection);
    Place(static_cast<float>(selection));
}

void SegmentedControls::Build(std::size_t count) {
    for (const auto& segment : std::exchange(_segments, {})) engine::Destroy(segment->GetNode());
    for (const auto& separator : std::exchange(_separators, {})) engine::Destroy(separator->GetNode());
    for (std::size_t i = 0; i < count; ++i) {
        auto& segment = *engine::Instantiate(*_segment, _segmentsParent.Get()).Get<Segment>();
        segment.OnClick.Add(*this, [this, index = static_cast<int>(i)] {
            const auto onClick = _onClick;  // the function may call `Init`
            if (_isSubscribed && onClick) onClick(index);
        });
        _segments.push_back(segment);
        if (i == 0) continue;
        _separators.push_back(
            *engine::Instantiate(*_separator, _separatorsParent.Get()).Get<engine::Image>());
    }
}

void SegmentedControls::Mark(int selected) {
    _selected = selected;
    for (int i = 0; const auto& segment : _segments) segment->SetIsSelected(i++ == selected);
}

void SegmentedControls::SelectControl(int index, bool animated) {
    if (index == _selected || index < 0 || index >= static_cast<int>(_segments.size())) return;
    Mark(index);
    engine::Kill(_slide);
    const auto end = static_cast<float>(index);
    if (!animated) return Place(end);
    _slide = engine::Value(*this, _at, end, _changeSelectionDuration, [this](float at) { Place(at); })
                 .Ease(_selectionEase)
                 .Unscaled();
}

void SegmentedControls::SetControlBadge(int index, const std::string& text) {
    if (index < 0 || index >= static_cast<int>(_segments.size())) return;
    _segments[index]->SetBadge(text);
}

void SegmentedControls::SetControlState(int index, bool isShown) {
    if (index < 0 || index >= static_cast<int>(_segments.size())) return;
    _segments[index]->GetNode().SetActive(isShown);
    Place(_at);
}

float SegmentedControls::ShownBefore(std::size_t index) const {
    const auto end = _segments.begin() + static_cast<std::ptrdiff_t>(std::min(index, _segments.size()));
    return static_cast<float>(std::count_if(
        _segments.begin(), end, [](const auto& segment) { return segment->GetNode().Active(); }));
}

// Moves the mark of the selected segment. Segments below the mark look selected, and lines beside it are
// hidden.
void SegmentedControls::Place(float at) {
    _at = at;
    // On its way to the first segment, the mark may go a little beyond it.
    const float from = std::max(0.0f, std::floor(at));
    const float count = std::max(1.0f, ShownBefore(_segments.size()));
    const auto index = static_cast<std::size_t>(from);
    _place = engine::Lerp(ShownBefore(index), ShownBefore(index + 1), at - from);
    _indicator->Anchors.Min.X = _place / count;
    _indicator->Anchors.Max.X = (_place + 1) / count;
    for (std::size_t i = 0; i < _separators.size(); ++i) {
        auto& anchors = _separators[i]->RectNow().Anchors;
        anchors.Min.X = anchors.Max.X = ShownBefore(i + 1) / count;
    }
    Paint();
}

void SegmentedControls::Paint() {
    const auto color = [this](const engine::ColorKey& key) { return ThemeColor(key, GetNode()); };
    const engine::Color on = color(_colors.TextSelectedColorKey), off = color(_colors.TextDeselectedColorKey);
    const engine::Color badge = color(_colors.BadgeColorKey), badgeText = color(_colors.BadgeTextColorKey);
    for (std::size_t i = 0; i < _segments.size(); ++i) {
        const float share = engine::Clamp01(1 - std::abs(_at - static_cast<float>(i)));
        _segments[i]->SetColors(engine::Lerp(off, on, share), badge, badgeText);
    }
    const engine::Color line = color(_colors.SeparatorColorKey);
    for (std::size_t i = 0; i < _separators.size(); ++i) {
        const float edge = ShownBefore(i + 1);
        const float away = std::max(edge - _place - 1, _place - edge);
        const bool isBetween = edge > 0 && _segments[i + 1]->GetNode().Active();
        _separators[i]->SetColor(line.WithAlpha(isBetween ? line.A * engine::Clamp01(away) : 0));
    }
}

}  // namespace ui
