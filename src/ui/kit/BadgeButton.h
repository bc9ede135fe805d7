#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "engine/draw/Image.h"
#include "ui/kit/PressableButton.h"
#include "ui/kit/RollingBadge.h"

#include <memory>
#include <string>

namespace core {
class LocalizationController;
}

namespace ui {

/// The theme keys for one state of a button below the board.
struct BadgeButtonColors {
    void Fields(engine::Visitor& visit);

    engine::ColorKey AccentColorKey;  // colors of icon and badge
    engine::ColorKey BackgroundColorKey;
    engine::ColorKey TextColorKey;
    engine::ColorKey TextBadgeColorKey;
    engine::ColorKey DisabledColorKey;  // for the badge of a toggle that is off
};

/// The colors of the buttons below the board, in each state.
struct BadgeButtonColorTable {
    void Fields(engine::Visitor& visit);
    const BadgeButtonColors& Of(engine::ButtonState state) const;

    BadgeButtonColors Normal, Pressed, Disabled;
};

/// A button with an icon, a name and a badge: the base of the boosters and toggles below the board.
class BadgeButton : public PressableButton {
public:
    void Fields(engine::Visitor& visit);

    const RollingBadge& Badge() const { return *_badge; }

    void OnCreate() override;

protected:
    enum Part { Background, Icon, Text, BadgeBackground, BadgeText, Outline, PartCount };
    Look LookOf(engine::ButtonState state) const override;
    void Paint(const Look& look) override;
    bool ShowsShortPress() const override { return true; }

    const BadgeButtonColors& ColorsOf(engine::ButtonState state) const { return _colors->Of(state); }
    /// Returns the badge's text. It is called only after the texts of the player's language are loaded.
    virtual std::string TextOfBadge(const core::LocalizationController& texts) const = 0;
    /// Returns the text that the badge will show next, so that the badge is wide enough for both texts. Empty
    /// if several texts are possible.
    virtual std::string NextTextOfBadge(const core::LocalizationController&) const { return {}; }
    void ShowBadge();
    engine::Tween RollBadge(bool moveUp);

private:
    engine::TextKey _textKey;
    std::shared_ptr<const engine::Sprite> _icon;
    std::shared_ptr<const BadgeButtonColorTable> _colors;

    engine::Ref<engine::Image> _background, _outline, _iconImage;
    engine::Ref<core::LocalizedSdfTextField> _text;
    engine::Ref<RollingBadge> _badge;
    core::LocalizationController* _texts = nullptr;
};

}  // namespace ui
