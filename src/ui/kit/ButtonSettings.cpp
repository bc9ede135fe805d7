#include "ui/kit/ButtonSettings.h"

#include <algorithm>

namespace ui {

namespace {

// A style or size of buttons that is missing in the file has the default values.
template <class Row, class Kind>
const Row& Find(const std::vector<Row>& rows, Kind Row::*kind, Kind wanted) {
    static const Row none;
    const auto found = std::ranges::find_if(rows, [&](const Row& row) { return row.*kind == wanted; });
    return found == rows.end() ? none : *found;
}

}  // namespace

void QuellButtonLayout::Fields(engine::Visitor& visit) {
    VISIT(Layout, Height, Corner, Lip, TextPadding, NoteSpacing, FontStyle, QuietFontStyle);
}

void ButtonColorKeys::Fields(engine::Visitor& visit) {
    VISIT(BackgroundColorKey, TextColorKey, ShadowColorKey);
}

ButtonColorKeys ButtonColorKeys::Or(const ButtonColorKeys& others) const {
    const auto either = [](const auto& own, const auto& other) { return own.empty() ? other : own; };
    return {either(BackgroundColorKey, others.BackgroundColorKey),
        either(TextColorKey, others.TextColorKey),
        either(ShadowColorKey, others.ShadowColorKey)};
}

void ButtonColors::Fields(engine::Visitor& visit) {
    VISIT(NormalColors, DisabledColors, PressedColors);
}

void QuellButtonStyle::Fields(engine::Visitor& visit) {
    ButtonColors::Fields(visit);
    VISIT(Style, PressedColorsAlpha);
}

void ButtonSettings::Fields(engine::Visitor& visit) {
    VISIT(ButtonLayouts, ButtonStyles, Motion, EnableSegmentedControlsScaleAnimation);
}

const QuellButtonLayout& ButtonSettings::Of(ButtonLayoutType type) const {
    return Find(ButtonLayouts, &QuellButtonLayout::Layout, type);
}

const QuellButtonStyle& ButtonSettings::Of(ButtonStyle style) const {
    return Find(ButtonStyles, &QuellButtonStyle::Style, style);
}

}  // namespace ui
