#pragma once

#include "ui/kit/BadgeButton.h"

namespace ui {

/// A booster of which the player has a number; the badge shows it, or "Ad" when the next one is to be earned
/// by watching a video. From kit/booster.
class QuellBoosterButton final : public BadgeButton {
public:
    static void Fields(QuellBoosterButton& self, engine::Visitor& visit);

    int Amount() const { return _amount; }
    void Initialize(int amount);
    /// Rolls the new number in, from below or from above.
    engine::Tween UpdateAmount(int newAmount, bool moveUp = true);

protected:
    std::string TextOfBadge(const core::LocalizationController& texts) const override;

private:
    bool _showAdOnZero = true;
    int _amount = 0;
};

}  // namespace ui
