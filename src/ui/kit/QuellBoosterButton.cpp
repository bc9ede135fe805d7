#include "ui/kit/QuellBoosterButton.h"

#include "ui/kit/AmountFormatter.h"

namespace ui {

void QuellBoosterButton::Fields(QuellBoosterButton& self, engine::Visitor& visit) {
    BadgeButton::Fields(self, visit);
    visit("showAdOnZero", self._showAdOnZero);
    visit("amount", self._amount);
}

void QuellBoosterButton::Initialize(int amount) {
    _amount = amount;
    ShowBadge();
}

engine::Tween QuellBoosterButton::UpdateAmount(int newAmount, bool moveUp) {
    _amount = newAmount;
    return RollBadge(moveUp);
}

std::string QuellBoosterButton::TextOfBadge(const core::LocalizationController& texts) const {
    return _amount == 0 && _showAdOnZero ? "Ad" : FormatAmount(_amount, false, texts);
}

}  // namespace ui
