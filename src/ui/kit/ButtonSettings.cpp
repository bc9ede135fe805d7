#include "ui/kit/ButtonSettings.h"

#include <algorithm>

namespace ui {

namespace {

// A kind that the file lacks looks like a new one.
template <class Row, class Kind>
const Row& Find(const std::vector<Row>& rows, Kind Row::*kind, Kind wanted) {
    static const Row none;
    const auto found =
        std::find_if(rows.begin(), rows.end(), [&](const Row& row) { return row.*kind == wanted; });
    return found == rows.end() ? none : *found;
}

}  // namespace

void QuellButtonLayout::Fields(engine::Visitor& visit) {
    VISIT(Layout, Height, Corner, Lip, TextPadding, NoteSpacing, FontStyle, QuietFontStyle);
}

void ButtonColorKeys::Fields(engine::Visitor& visit) {
    VISIT(BackgroundColorKey, TextColorKey, ShadowColorKey);
}

void QuellButtonStyle::Fields(engine::Visitor& visit) {
    VISIT(Style, NormalColors, DisabledColors, PressedColors, PressedColorsAlpha);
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
