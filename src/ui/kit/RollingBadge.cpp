#include "ui/kit/RollingBadge.h"

#include "ui/kit/PressableButton.h"

#include <algorithm>
#include <utility>

namespace ui {

namespace {

engine::Label& LabelOf(const engine::Ref<core::LocalizedSdfTextField>& text) {
    return *text->Get<engine::Label>();
}

}  // namespace

void RollingBadge::Fields(engine::Visitor& visit) {
    VISIT(_padding, _background, _text, _nextText);
}

void RollingBadge::Show(const std::string& text, const std::string& next) {
    engine::Kill(_roll, engine::Finish::Complete);
    _text->SetText(text);
    _hasRoomForBoth = !next.empty();
    if (_hasRoomForBoth) _nextText->SetText(next);
    Place(0, 0);
}

engine::Tween RollingBadge::Roll(const std::string& text, bool moveUp, float seconds) {
    engine::Kill(_roll, engine::Finish::Complete);
    std::swap(_text, _nextText);
    _text->SetText(text);
    _hasRoomForBoth = true;
    const float height = engine::RectOf(GetNode()).Height();
    const float way = moveUp ? -height : height;
    Place(1, way);
    _roll = engine::Value(*this, 1.0f, 0.0f, seconds, [this, way](float share) { Place(share, way); })
                .Ease(DefaultCurve)
                .Unscaled();
    return _roll;
}

void RollingBadge::Place(float share, float way) {
    const auto place = [](const Text& field, float y, float alpha) {
        engine::Label& label = LabelOf(field);
        label.RectNow().Pos.Y = y;
        label.SetColor(label.Color.WithAlpha(alpha));
    };
    place(_text, way * share, 1 - share);
    place(_nextText, way * (share - 1), share);
}

void RollingBadge::Paint(const engine::Color& background, const engine::Color& text) {
    _background->SetColor(background);
    for (const Text& field : {_text, _nextText}) {
        engine::Label& label = LabelOf(field);
        label.SetColor(text.WithAlpha(label.Color.A));
    }
}

engine::LayoutWishes RollingBadge::Wishes(engine::Axis axis) {
    const float height = engine::RectOf(GetNode()).Height();
    if (axis == engine::Axis::Vertical) return {.Min = height, .Preferred = height};
    const auto width = [&](const auto& text) {
        return std::max(height, LabelOf(text).PreferredWidth() + 2 * _padding);
    };
    const float now = _hasRoomForBoth ? std::max(width(_text), width(_nextText)) : width(_text);
    return {.Min = now, .Preferred = now};
}

}  // namespace ui
