#pragma once

#include "engine/data/Fields.h"
#include "gameplay/modes/GameMode.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace banners {

enum class WidgetProviderMode {
    ForcePromo = 0,
    ForceProgress = 1,
    CheckGameMode = 2,       // a progress card after levels that may have one, else a promo card
    CheckEventProgress = 3,  // a progress card if the player has begun with the feature, else a promo card
};
engine::InCamelCase Names(WidgetProviderMode);

enum class WidgetType { None, Progress, Promo };
engine::InCamelCase Names(WidgetType);

/// Decides after which levels a feature shows a card, and which one. A part of the feature's settings:
///   <card widgetProviderMode="checkEventProgress" gameModeForPromoWidget="Default; DailyChallenge"/>
struct CardRule {
    void Fields(engine::Visitor& visit);

    /// The EventLevelMode of the live events that this rule is for. Other features don't use it.
    std::int32_t SetupMode = 0;
    /// The modes after whose levels the card is shown. None: all modes. An empty list: the card is never
    /// shown.
    std::optional<std::vector<gameplay::GameMode>> GameModeForProgressWidget;
    std::optional<std::vector<gameplay::GameMode>> GameModeForPromoWidget;
    banners::WidgetProviderMode WidgetProviderMode = banners::WidgetProviderMode::CheckEventProgress;
    /// Whether a video may double a gift on a wallet card.
    bool EnableRewardedForWalletWidget = false;

    /// The card to show after a level of this mode. `hasProgress`: the player has already begun with the
    /// feature.
    WidgetType GetWidgetType(gameplay::GameMode mode, bool hasProgress) const;
};

}  // namespace banners
