#include "ui/kit/BadgeButton.h"

#include "core/container/GlobalContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/assets/Assets.h"
#include "ui/themes/ThemeManager.h"

namespace ui {

void BadgeButtonColors::Fields(engine::Visitor& visit) {
    VISIT(AccentColorKey, BackgroundColorKey, TextColorKey, TextBadgeColorKey, DisabledColorKey);
}

void BadgeButtonColorTable::Fields(engine::Visitor& visit) {
    VISIT(Normal, Pressed, Disabled);
}

const BadgeButtonColors& BadgeButtonColorTable::Of(engine::ButtonState state) const {
    if (state == engine::ButtonState::Pressed) return Pressed;
    return state == engine::ButtonState::Disabled ? Disabled : Normal;
}

void BadgeButton::Fields(engine::Visitor& visit) {
    PressableButton::Fields(visit);
    VISIT(_textKey, _icon);
    visit("colorTable", _colors);
    VISIT(_background, _outline, _iconImage, _text, _badge);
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
    const auto color = [this](const engine::ColorKey& key) { return ThemeColor(key, GetNode()); };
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
