#include "ui/kit/BadgeButton.h"

#include "core/container/IContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/assets/Assets.h"
#include "engine/draw/Sprite.h"
#include "ui/themes/ThemeManager.h"

namespace ui {

void BadgeButtonColors::Fields(BadgeButtonColors& self, engine::Visitor& visit) {
    visit("accentColorKey", self.AccentColorKey);
    visit("backgroundColorKey", self.BackgroundColorKey);
    visit("textColorKey", self.TextColorKey);
    visit("textBadgeColorKey", self.TextBadgeColorKey);
    visit("disabledColorKey", self.DisabledColorKey);
}

void BadgeButtonColorTable::Fields(BadgeButtonColorTable& self, engine::Visitor& visit) {
    visit("normal", self.Normal);
    visit("pressed", self.Pressed);
    visit("disabled", self.Disabled);
}

const BadgeButtonColors& BadgeButtonColorTable::Of(engine::ButtonState state) const {
    if (state == engine::ButtonState::Pressed) return Pressed;
    return state == engine::ButtonState::Disabled ? Disabled : Normal;
}

void BadgeButton::Fields(BadgeButton& self, engine::Visitor& visit) {
    PressableButton::Fields(self, visit);
    visit("textKey", self._textKey);
    visit("icon", self._icon);
    visit("colorTable", self._colors);
    visit("background", self._background);
    visit("outline", self._outline);
    visit("iconImage", self._iconImage);
    visit("text", self._text);
    visit("badge", self._badge);
}

void BadgeButton::OnCreate() {
    _text->SetKey(_textKey);
    _iconImage->SetSprite(_icon);
    core::AllContexts().AddCallback<core::LocalizationController>(
        *this, [this](core::LocalizationController& texts) {
            _texts = &texts;
            texts.OnLanguageChange.Add(*this, &BadgeButton::ShowBadge);
            ShowBadge();
        });
    PressableButton::OnCreate();
}

void BadgeButton::ShowBadge() {
    if (_texts) _badge->Show(TextOfBadge(*_texts), NextTextOfBadge(*_texts));
}

engine::Tween BadgeButton::RollBadge(bool moveUp) {
    return _texts ? _badge->Roll(TextOfBadge(*_texts), moveUp, Motion().DurationBack) : engine::Tween();
}

PressableButton::Look BadgeButton::LookOf(engine::ButtonState state) const {
    const auto color = [this](const std::string& key) {
        return Themes().GetColor(key, GetNode()).value_or(engine::Color::Clear());
    };
    const BadgeButtonColors& keys = ColorsOf(state);
    Look look(PartCount);
    look[Background] = color(keys.BackgroundColorKey);
    look[Icon] = look[BadgeBackground] = color(keys.AccentColorKey);
    look[Text] = color(keys.TextColorKey);
    look[BadgeText] = color(keys.TextBadgeColorKey);
    look[Outline] = look[Icon].WithAlpha(0);
    return look;
}

void BadgeButton::Paint(const Look& look) {
    _background->SetColor(look[Background]);
    _outline->SetColor(look[Outline]);
    _iconImage->SetColor(look[Icon]);
    _text->Get<engine::Label>()->SetColor(look[Text]);
    _badge->Paint(look[BadgeBackground], look[BadgeText]);
}

}  // namespace ui
