#include "ui/kit/QuellBoosterButton.h"

#include <array>
#include <utility>

namespace ui {

void QuellBoosterButtonData::Fields(engine::Visitor& visit) {
    VISIT(Layout, Amount, ShowAdOnZero, AdIncreaseAmount);
}

void QuellBoosterButton::Fields(engine::Visitor& visit) {
    BadgeButton::Fields(visit);
    _data.Fields(visit);
    VISIT(_adBackground, _adIcon);
}

void QuellBoosterButton::OnCreate() {
    BadgeButton::OnCreate();
    if (_adBackground) _adBackground->GetNode().SetFirst();  // behind the button's other parts
}

void QuellBoosterButton::SetData(QuellBoosterButtonData data) {
    _data = std::move(data);
    ShowBadge();
    if (_adBackground) Repaint();
}

void QuellBoosterButton::Initialize(int amount) {
    _data.Amount = amount;
    SetData(_data);
}

engine::Tween QuellBoosterButton::UpdateAmount(int newAmount, bool moveUp) {
    _data.Amount = newAmount;
    if (_adBackground) Repaint(Motion().DurationBack);
    return RollBadge(moveUp);
}

std::string QuellBoosterButton::TextOfBadge(const core::LocalizationController& texts) const {
    if (_data.Amount == 0 && !ShowsAdLook() && _data.ShowAdOnZero) return "Ad";
    const int shown = ShowsAdLook() ? _data.AdIncreaseAmount : _data.Amount;
    return FormatAmount(_data.Formatter, shown, ShowsAdLook(), texts, GetNode());
}

PressableButton::Look QuellBoosterButton::LookOf(engine::ButtonState state) const {
    Look look = BadgeButton::LookOf(state);
    if (!_adBackground) return look;
    look.resize(AllParts);
    look[AdBackground] = look[Background];
    look[AdIcon] = look[Icon];
    using Parts = std::array<std::size_t, 2>;
    for (const std::size_t hidden : ShowsAdLook() ? Parts{Background, Icon} : Parts{AdBackground, AdIcon}) {
        look[hidden].A = 0;
    }
    return look;
}

void QuellBoosterButton::Paint(const Look& look) {
    BadgeButton::Paint(look);
    if (!_adBackground) return;
    _adBackground->SetColor(look[AdBackground]);
    _adIcon->SetColor(look[AdIcon]);
}

}  // namespace ui
