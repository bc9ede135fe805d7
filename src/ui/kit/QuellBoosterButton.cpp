#include "ui/kit/QuellBoosterButton.h"

#include "ui/kit/AmountFormatter.h"

#include <array>

namespace ui {

void QuellBoosterButton::Fields(engine::Visitor& visit) {
    BadgeButton::Fields(visit);
    VISIT(_showAdOnZero, _amount, _layout, _adIncreaseAmount, _adBackground, _adIcon);
}

void QuellBoosterButton::OnCreate() {
    BadgeButton::OnCreate();
    if (HasAdLook()) _adBackground->GetNode().SetFirst();  // behind the button's other parts
}

void QuellBoosterButton::Initialize(int amount) {
    _amount = amount;
    ShowBadge();
    if (HasAdLook()) Repaint();
}

engine::Tween QuellBoosterButton::UpdateAmount(int newAmount, bool moveUp) {
    _amount = newAmount;
    if (HasAdLook()) Repaint(Motion().DurationBack);
    return RollBadge(moveUp);
}

std::string QuellBoosterButton::TextOfBadge(const core::LocalizationController& texts) const {
    if (_amount == 0 && HasAdLook()) return FormatAmount(_adIncreaseAmount, true, texts);
    return _amount == 0 && _showAdOnZero ? "Ad" : FormatAmount(_amount, false, texts);
}

PressableButton::Look QuellBoosterButton::LookOf(engine::ButtonState state) const {
    Look look = BadgeButton::LookOf(state);
    if (!HasAdLook()) return look;
    look.resize(AllParts);
    look[AdBackground] = look[Background];
    look[AdIcon] = look[Icon];
    using Parts = std::array<std::size_t, 2>;
    for (const std::size_t hidden : _amount == 0 ? Parts{Background, Icon} : Parts{AdBackground, AdIcon}) {
        look[hidden].A = 0;
    }
    return look;
}

void QuellBoosterButton::Paint(const Look& look) {
    BadgeButton::Paint(look);
    if (!HasAdLook()) return;
    _adBackground->SetColor(look[AdBackground]);
    _adIcon->SetColor(look[AdIcon]);
}

}  // namespace ui
