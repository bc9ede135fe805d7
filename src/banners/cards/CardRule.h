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
    CheckGameMode = 2,       // progress where that is allowed, else a promo
    CheckEventProgress = 3,  // progress for those who have some, a promo for all others
};
engine::InCamelCase Names(WidgetProviderMode);

enum class WidgetType { None, Progress, Promo };

/// Which card a feature offers after which levels. A part of the feature's settings:
///   <card widgetProviderMode="checkEventProgress" gameModeForPromoWidget="Default; DailyChallenge"/>
struct CardRule {
    void Fields(engine::Visitor& visit);

    /// The kind of event levels it is for: live events have a rule for each.
    std::int32_t SetupMode = 0;
    /// None: after levels of any mode. An empty list: after none.
    std::optional<std::vector<gameplay::GameMode>> GameModeForProgressWidget;
    std::optional<std::vector<gameplay::GameMode>> GameModeForPromoWidget;
    banners::WidgetProviderMode WidgetProviderMode = banners::WidgetProviderMode::CheckEventProgress;
    /// A wallet's gift may be doubled by a video.
    bool EnableRewardedForWalletWidget = false;

    /// `hasProgress`: the player has begun already.
    WidgetType GetWidgetType(gameplay::GameMode mode, bool hasProgress) const;
};

}  // namespace banners
