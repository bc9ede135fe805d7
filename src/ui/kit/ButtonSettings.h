#pragma once

#include "core/localization/ProjectFontStyle.h"
#include "engine/data/Keys.h"
#include "ui/kit/PressableButton.h"

#include <vector>

namespace ui {

/// The size of a button. The numbers are in assets/kit/buttons.xml.
enum class ButtonLayoutType { Small, Medium, Large, ExtraLarge, Bar };
engine::InCamelCase Names(ButtonLayoutType);

/// How much a button stands out. A screen should have one `Filled` button.
enum class ButtonStyle { Filled, Elevated, Tonal, Text, Link, Icon };
engine::InCamelCase Names(ButtonStyle);

struct QuellButtonLayout {
    void Fields(engine::Visitor& visit);

    ButtonLayoutType Layout = ButtonLayoutType::Large;
    float Height = 50;
    float Corner = 18;
    float Lip = 3;
    float TextPadding = 24;
    float NoteSpacing = 0;  // between the text and the smaller line below it
    core::ProjectFontStyle FontStyle = core::ProjectFontStyle::HeadlineBold;
    // The font style for buttons without a background.
    core::ProjectFontStyle QuietFontStyle = core::ProjectFontStyle::BodyBold;
};

/// The theme keys for a button's colors. Without a key for the shadow the button has no lip.
struct ButtonColorKeys {
    void Fields(engine::Visitor& visit);
    bool operator==(const ButtonColorKeys&) const = default;

    /// Returns these color keys, with those of `others` in place of missing ones.
    ButtonColorKeys Or(const ButtonColorKeys& others) const;

    engine::ColorKey BackgroundColorKey;
    engine::ColorKey TextColorKey;
    engine::ColorKey ShadowColorKey;
};

struct ButtonColors {
    void Fields(engine::Visitor& visit);

    ButtonColorKeys NormalColors;
    ButtonColorKeys DisabledColors;
    ButtonColorKeys PressedColors;  // missing values are those of the button at rest
};

struct QuellButtonStyle : ButtonColors {
    void Fields(engine::Visitor& visit);

    ButtonStyle Style = ButtonStyle::Filled;
    float PressedColorsAlpha = 0.8f;  // for buttons without colors for the pressed state
};

/// All styles and sizes of the game's buttons.
struct ButtonSettings {
    void Fields(engine::Visitor& visit);

    const QuellButtonLayout& Of(ButtonLayoutType type) const;
    const QuellButtonStyle& Of(ButtonStyle style) const;

    std::vector<QuellButtonLayout> ButtonLayouts;
    std::vector<QuellButtonStyle> ButtonStyles;
    PressMotion Motion;
    bool EnableSegmentedControlsScaleAnimation = true;  // whether a pressed segment changes its size
};

}  // namespace ui
