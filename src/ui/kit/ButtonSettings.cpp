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

void QuellButtonLayout::Fields(QuellButtonLayout& self, engine::Visitor& visit) {
    visit("layout", self.Layout);
    visit("height", self.Height);
    visit("corner", self.Corner);
    visit("lip", self.Lip);
    visit("textPadding", self.TextPadding);
    visit("noteSpacing", self.NoteSpacing);
    visit("fontStyle", self.FontStyle);
    visit("quietFontStyle", self.QuietFontStyle);
}

void ButtonColorKeys::Fields(ButtonColorKeys& self, engine::Visitor& visit) {
    visit("backgroundColorKey", self.BackgroundColorKey);
    visit("textColorKey", self.TextColorKey);
    visit("shadowColorKey", self.ShadowColorKey);
}

void QuellButtonStyle::Fields(QuellButtonStyle& self, engine::Visitor& visit) {
    visit("style", self.Style);
    visit("normalColors", self.NormalColors);
    visit("disabledColors", self.DisabledColors);
    visit("pressedColors", self.PressedColors);
    visit("pressedColorsAlpha", self.PressedColorsAlpha);
}

void ButtonSettings::Fields(ButtonSettings& self, engine::Visitor& visit) {
    visit("buttonLayouts", self.ButtonLayouts);
    visit("buttonStyles", self.ButtonStyles);
    visit("motion", self.Motion);
    visit("enableSegmentedControlsScaleAnimation", self.EnableSegmentedControlsScaleAnimation);
}

const QuellButtonLayout& ButtonSettings::Of(ButtonLayoutType type) const {
    return Find(ButtonLayouts, &QuellButtonLayout::Layout, type);
}

const QuellButtonStyle& ButtonSettings::Of(ButtonStyle style) const {
    return Find(ButtonStyles, &QuellButtonStyle::Style, style);
}

}  // namespace ui
