#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/Image.h"
#include "engine/layout/LayoutSource.h"
#include "engine/tween/Tween.h"

#include <string>

namespace ui {

/// A small plate with round ends and a short text. It is as wide as the text needs, and at least as wide as
/// high. A new text moves in while the old one moves out; the plate then keeps room for both.
class RollingBadge final : public engine::Component, public engine::LayoutSource {
public:
    void Fields(engine::Visitor& visit);

    /// If the next text is given, too, the badge has room for both texts and keeps its width.
    void Show(const std::string& text, const std::string& next = {});
    /// Replaces the text by a movement upwards or downwards. An earlier movement ends at once.
    engine::Tween Roll(const std::string& text, bool moveUp, float seconds);
    void Paint(const engine::Color& background, const engine::Color& text);

    engine::LayoutWishes Wishes(engine::Axis axis) override;

private:
    using Text = engine::Ref<core::LocalizedSdfTextField>;
    void Place(float share, float way);

    float _padding = 8;
    engine::Ref<engine::Image> _background;
    Text _text, _nextText;
    bool _hasRoomForBoth = false;
    engine::Tween _roll;
};

}  // namespace ui
