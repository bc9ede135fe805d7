#pragma once

#include "ui/kit/BadgeButton.h"

namespace ui {

/// The look of a booster when the player has none left.
enum class BoosterLayout { Normal, AdBackground };
engine::InCamelCase Names(BoosterLayout);

/// A button for a booster. Its badge shows how many the player has. When there is none left, a video may
/// bring the next one. Then the badge says "Ad" in every language (kit/booster), or the button has another
/// background and icon and says how many a video brings (gallery/booster_ad).
class QuellBoosterButton final : public BadgeButton {
public:
    void Fields(engine::Visitor& visit);

    int Amount() const { return _amount; }
    void Initialize(int amount);
    void OnCreate() override;
    /// Shows the new number on the badge. The number moves in from below or from above.
    engine::Tween UpdateAmount(int newAmount, bool moveUp = true);

protected:
    enum AdPart { AdBackground = PartCount, AdIcon, AllParts };
    std::string TextOfBadge(const core::LocalizationController& texts) const override;
    Look LookOf(engine::ButtonState state) const override;
    void Paint(const Look& look) override;

private:
    bool HasAdLook() const { return _layout == BoosterLayout::AdBackground; }

    BoosterLayout _layout = BoosterLayout::Normal;
    int _adIncreaseAmount = 0;
    engine::Ref<engine::Image> _adBackground, _adIcon;
    bool _showAdOnZero = true;
    int _amount = 0;
};

}  // namespace ui
