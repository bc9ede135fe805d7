#include "ui/kit/QuellAnimatedButton.h"

#include "engine/assets/Assets.h"
#include "engine/draw/Sprite.h"
#include "ui/themes/ThemeManager.h"

#include <algorithm>
#include <utility>

namespace ui {

namespace {

constexpr float SmallestTouch = 44;  // units; a smaller area is hard to touch
constexpr float NoteAlpha = 0.86f;   // the alpha of the smaller line, as a share of that of the text above it

enum Part { Background, Shadow, Content };

}  // namespace

void QuellAnimatedButton::Fields(engine::Visitor& visit) {
    PressableButton::Fields(visit);
    _ownColors.Fields(visit);
    VISIT(_layout,
        _style,
        _layoutSettings,
        _enableLayoutUpdate,
        _enableStyleUpdate,
        _textKey,
        _noteTextKey,
        _icon,
        _background,
        _iconImage,
        _shadow,
        _content,
        _text,
        _note,
        _touch);
}

void QuellAnimatedButton::OnCreate() {
    _settings = engine::Assets().Get<ButtonSettings>("kit/buttons");
    if (!_motion) _motion = _settings->Motion;
    if (!_enableStyleUpdate) {
        _authoredLook = {_background->Color, _shadow->Color(), _text->Get<engine::Label>()->Color};
    }
    ShowAuthoredTexts();
    if (_icon) SetIcon(_icon);
    UpdateLayout();
    PressableButton::OnCreate();
}

// The texts of the template are shown before code sets other texts. Otherwise the template would
// replace the other texts when the button is shown for the first time.
void QuellAnimatedButton::ShowAuthoredTexts() {
    if (std::exchange(_showsTexts, true)) return;
    if (!_textKey.empty()) _text->SetKey(_textKey);
    if (!_noteTextKey.empty()) Note().SetKey(_noteTextKey);
}

core::LocalizedSdfTextField& QuellAnimatedButton::Text() {
    ShowAuthoredTexts();
    return *_text;
}

core::LocalizedSdfTextField& QuellAnimatedButton::Note() {
    ShowAuthoredTexts();
    _note->GetNode().SetActive(true);
    return *_note;
}

void QuellAnimatedButton::SetIcon(std::shared_ptr<const engine::Sprite> icon) {
    _icon = std::move(icon);
    _iconImage->GetNode().SetActive(_icon != nullptr);
    _iconImage->SetSprite(_icon);
}

void QuellAnimatedButton::SetStyle(ButtonStyle style) {
    _style = style;
    UpdateLayout();
    if (_settings) Repaint();
}

void QuellAnimatedButton::SetLayoutType(ButtonLayoutType layout) {
    _layout = layout;
    _layoutSettings.reset();
    UpdateLayout();
}

void QuellAnimatedButton::SetLayoutSettings(const QuellButtonLayout& layout) {
    _layoutSettings = layout;
    UpdateLayout();
}

const QuellButtonLayout& QuellAnimatedButton::Layout() const {
    return _layoutSettings ? *_layoutSettings : _settings->Of(_layout);
}

void QuellAnimatedButton::UpdateLayout() {
    if (!_enableLayoutUpdate || !_settings) return;  // without settings, the button wasn't shown yet
    const QuellButtonLayout& layout = Layout();
    _text->SetFontStyle(_style == ButtonStyle::Text ? layout.QuietFontStyle : layout.FontStyle);
    _background->Corner = layout.Corner;
    _background->MarkDirty();
    _shadow->SetDrop(layout.Lip);
    _note->GetNode().Parent()->Get<engine::Column>()->Spacing = layout.NoteSpacing;
    _content->Padding = {layout.TextPadding, layout.TextPadding, 0, 0};
    engine::RectOf(GetNode()).SetHeight(layout.Height);
    const float more = std::max(0.0f, SmallestTouch - layout.Height) / 2;
    _touch->SetOffsets({0, -std::max(more, layout.Lip)}, {0, more});
}

engine::LayoutWishes QuellAnimatedButton::Wishes(engine::Axis axis) {
    if (!_settings) return {};
    if (axis == engine::Axis::Vertical) {
        return {.Preferred = _enableLayoutUpdate ? Layout().Height : engine::RectOf(GetNode()).Height()};
    }
    float width = _text->Get<engine::Label>()->PreferredWidth();
    if (_note->GetNode().Active()) {
        width = std::max(width, _note->Get<engine::Label>()->PreferredWidth());
    }
    if (_icon) width += engine::RectOf(_iconImage->GetNode()).Width() + _content->Spacing;
    return {.Preferred = width + _content->Padding.Width()};
}

PressableButton::Look QuellAnimatedButton::LookOf(engine::ButtonState state) const {
    const QuellButtonStyle& style = _settings->Of(_style);
    const auto of = [&](ButtonColorKeys ButtonColors::*keys) { return (_ownColors.*keys).Or(style.*keys); };
    const ButtonColorKeys normal = of(&ButtonColors::NormalColors),
                          pressed = of(&ButtonColors::PressedColors);
    const bool isPressed = state == engine::ButtonState::Pressed;
    const ButtonColorKeys keys = isPressed                                ? pressed.Or(normal)
                                 : state == engine::ButtonState::Disabled ? of(&ButtonColors::DisabledColors)
                                                                          : normal;
    const auto color = [this](const engine::ColorKey& key) { return ThemeColor(key, GetNode()); };
    Look look{color(keys.BackgroundColorKey), color(keys.ShadowColorKey), color(keys.TextColorKey)};
    if (!_enableStyleUpdate) look = _authoredLook;
    if (isPressed && pressed == ButtonColorKeys()) {
        const float alpha =
            _enableStyleUpdate ? style.PressedColorsAlpha : QuellButtonStyle().PressedColorsAlpha;
        for (engine::Color& part : look) part.A = std::min(part.A, alpha);
    }
    return look;
}

void QuellAnimatedButton::Paint(const Look& look) {
    _background->SetColor(look[Background]);
    _shadow->SetColor(look[Shadow]);
    _iconImage->SetColor(look[Content]);
    _text->Get<engine::Label>()->SetColor(look[Content]);
    _note->Get<engine::Label>()->SetColor(look[Content].WithAlpha(look[Content].A * NoteAlpha));
}

}  // namespace ui
