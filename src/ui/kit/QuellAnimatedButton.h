#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "engine/draw/Image.h"
#include "engine/layout/RowColumn.h"
#include "ui/effects/Lip.h"
#include "ui/kit/ButtonSettings.h"

#include <memory>

namespace ui {

/// The game's button. Templates begin with kit/button and contain only what is special:
///   <Node name="play" from="kit/button"><QuellAnimatedButton textKey="main_screen_button_new_game"
///   layout="extraLarge"/></Node>
/// The layout sets the height. In a row or column the button is as wide as its text needs. A special button
/// can bring its own numbers and colors, or keep those of its template:
///   <QuellAnimatedButton textKey="common_ok"><layoutSettings height="80" corner="40"/></QuellAnimatedButton>
///   <QuellAnimatedButton textKey="common_ok"><normalColors textColorKey="text_yes"/></QuellAnimatedButton>
///   <QuellAnimatedButton textKey="common_ok" enableStyleUpdate="false"/>
class QuellAnimatedButton : public PressableButton, public engine::LayoutSource {
public:
    void Fields(engine::Visitor& visit);

    /// Sets the text, and the smaller line below it, which is hidden while it has no text. Both can be set
    /// before the button is shown.
    core::LocalizedSdfTextField& Text();
    core::LocalizedSdfTextField& Note();
    void SetIcon(std::shared_ptr<const engine::Sprite> icon);  // null: no icon
    void SetStyle(ButtonStyle style);
    /// Gives the button another size: one of the kit's, or numbers of its own.
    void SetLayoutType(ButtonLayoutType layout);
    void SetLayoutSettings(const QuellButtonLayout& layout);

    void OnCreate() override;
    engine::LayoutWishes Wishes(engine::Axis axis) override;

protected:
    Look LookOf(engine::ButtonState state) const override;
    void Paint(const Look& look) override;

private:
    const QuellButtonLayout& Layout() const;
    void ShowAuthoredTexts();
    void UpdateLayout();

    ButtonLayoutType _layout = ButtonLayoutType::Large;
    ButtonStyle _style = ButtonStyle::Filled;
    std::optional<QuellButtonLayout> _layoutSettings;  // none: the kit's own settings
    ButtonColors _ownColors;                           // missing colors are those of the style
    bool _enableLayoutUpdate = true, _enableStyleUpdate = true;
    Look _authoredLook;                      // the template's own colors, if the style must not change them
    engine::TextKey _textKey, _noteTextKey;  // empty: code sets the text
    bool _showsTexts = false;
    std::shared_ptr<const engine::Sprite> _icon;

    engine::Ref<engine::Image> _background, _iconImage;
    engine::Ref<Lip> _shadow;
    engine::Ref<engine::Row> _content;
    engine::Ref<core::LocalizedSdfTextField> _text, _note;
    engine::Ref<engine::Rect> _touch;
    std::shared_ptr<const ButtonSettings> _settings;
};

}  // namespace ui
