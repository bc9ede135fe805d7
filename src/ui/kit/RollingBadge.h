#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/Image.h"
#include "engine/layout/LayoutSource.h"
#include "engine/tween/Tween.h"

#include <string>

namespace ui {

/// A pill with a short text, as wide as the text needs and never narrower than high. A new text rolls in
/// while the old one rolls out.
class RollingBadge final : public engine::Component, public engine::LayoutSource {
public:
    void Fields(engine::Visitor& visit);

    /// In place of a text: its sign, which comes and rolls like one.
    static constexpr const char* Video = "<video>";

    /// Where it is known what the next text will be, the badge has room for both and keeps its width.
    void Show(const std::string& text, const std::string& next = {});
    /// Upwards or downwards. A roll that is still going on ends at once.
    engine::Tween Roll(const std::string& text, bool moveUp, float seconds);
    void Paint(const engine::Color& background, const engine::Color& text);

    engine::LayoutWishes Wishes(engine::Axis axis) override;

private:
    using Text = engine::Ref<core::LocalizedSdfTextField>;
    static void Write(const Text& field, const std::string& text);
    static void Color(const Text& field, const engine::Color& color);
    void Place(float share, float way);

    float _padding = 8;
    engine::Ref<engine::Image> _background;
    Text _text, _nextText;
    bool _hasRoomForBoth = false;
    float _share = 0;  // of the way to the next text
    engine::Tween _roll;
};

}  // namespace ui
