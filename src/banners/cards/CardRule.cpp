#include "banners/cards/CardRule.h"

#include <algorithm>

namespace banners {

void CardRule::Fields(engine::Visitor& visit) {
    VISIT(SetupMode,
        GameModeForProgressWidget,
        GameModeForPromoWidget,
        WidgetProviderMode,
        EnableRewardedForWalletWidget);
}

WidgetType CardRule::GetWidgetType(gameplay::GameMode mode, bool hasProgress) const {
    const auto allows = [mode](const auto& modes) {
        return !modes || std::ranges::find(*modes, mode) != modes->end();
    };
    const WidgetType progress = allows(GameModeForProgressWidget) ? WidgetType::Progress : WidgetType::None;
    const WidgetType promo = allows(GameModeForPromoWidget) ? WidgetType::Promo : WidgetType::None;
    switch (WidgetProviderMode) {
    case WidgetProviderMode::ForcePromo:
        return promo;
    case WidgetProviderMode::ForceProgress:
        return progress;
    case WidgetProviderMode::CheckGameMode:
        return progress != WidgetType::None ? progress : promo;
    case WidgetProviderMode::CheckEventProgress:
        return hasProgress ? progress : promo;
    }
    return WidgetType::None;
}

}  // namespace banners
