#pragma once

#include "ui/kit/AmountFormatter.h"
#include "ui/kit/BadgeButton.h"

namespace ui {

/// The look of a booster when the player has none left.
enum class BoosterLayout { Normal, AdBackground };
engine::InCamelCase Names(BoosterLayout);

/// What a booster shows. The template gives the first values.
struct QuellBoosterButtonData {
    void Fields(engine::Visitor& visit);

    BoosterLayout Layout = BoosterLayout::Normal;  // `AdBackground` needs the parts of gallery/booster_ad
    int Amount = 0;
    bool ShowAdOnZero = true;         // for the normal layout: "Ad" instead of 0
    int AdIncreaseAmount = 0;         // for the other layout: how many a video brings
    IAmountFormatter Formatter = {};  // none: numbers as the language writes them
};

/// A button for a booster. Its badge shows how many the player has. When there is none left, a video may
/// bring the next one. Then the badge says "Ad" in every language (kit/booster), or the button has another
/// background and icon and says how many a video brings (gallery/booster_ad).
class QuellBoosterButton final : public BadgeButton {
public:
    void Fields(engine::Visitor& visit);

    const QuellBoosterButtonData& Data() const { return _data; }
    void SetData(QuellBoosterButtonData data);
    int Amount() const { return _data.Amount; }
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
    /// Whether the button looks otherwise now, because there is none left.
    bool ShowsAdLook() const { return _data.Layout == BoosterLayout::AdBackground && _data.Amount == 0; }

    QuellBoosterButtonData _data;
    engine::Ref<engine::Image> _adBackground, _adIcon;  // null in templates that know only the normal layout
};

}  // namespace ui
