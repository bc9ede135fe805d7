#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "engine/draw/Image.h"
#include "engine/layout/RowColumn.h"
#include "ui/effects/Lip.h"
#include "ui/kit/ButtonSettings.h"

#include <memory>
#include <string>

namespace ui {

/// The game's button. Templates start from kit/button and say only what is special:
///   <Node name="play" from="kit/button"><QuellAnimatedButton textKey="main_screen_button_new_game"
///   layout="extraLarge"/></Node>
/// It is as high as its layout says. In a row or column it asks for as much width as its text needs. One that
/// is like no other brings its own numbers and colors, or keeps those of its template:
///   <QuellAnimatedButton textKey="common_ok"><layoutSettings height="80" corner="40"/></QuellAnimatedButton>
///   <QuellAnimatedButton textKey="common_ok"><normalColors textColorKey="text_yes"/></QuellAnimatedButton>
///   <QuellAnimatedButton textKey="common_ok" enableStyleUpdate="false"/>
class QuellAnimatedButton : public PressableButton, public engine::LayoutSource {
public:
    void Fields(engine::Visitor& visit);

    /// The text, and the smaller line below it, which shows once it has a text. Both may be set before the
    /// button was ever shown.
    core::LocalizedSdfTextField& Text();
    core::LocalizedSdfTextField& Note();
    void SetIcon(std::shared_ptr<const engine::Sprite> icon);  // none: no icon
    void SetStyle(ButtonStyle style);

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
    std::optional<QuellButtonLayout> _layoutSettings;  // none: the kit's
    ButtonColors _ownColors;                           // what is left out is the style's
    bool _enableLayoutUpdate = true, _enableStyleUpdate = true;
    Look _authoredLook;                      // where the style may not change it
    engine::TextKey _textKey, _noteTextKey;  // none: code sets one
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
