#pragma once

#include "awards/state/AwardsData.h"
#include "engine/assets/Assets.h"
#include "engine/draw/Sprite.h"

#include <string>
#include <vector>

namespace awards {

/// The crown above an award whose place is known.
struct CrownSettings {
    void Fields(engine::Visitor& visit);
    MedalSubType CrownType = MedalSubType::None;
    engine::Lazy<engine::Sprite> CrownSprite;
    engine::Color RankColor;  // the color of the place's number on the crown
};

/// The settings of awards, from assets/awards/settings.xml. Without that file, the game has no awards.
struct AwardsManagerSettings {
    void Fields(engine::Visitor& visit);
    ActiveOptions Options = ActiveOptions::None;  // the tabs with awards that the game shows
    bool EnabledSwipes = true;                    // a swipe leads to the next tab
    bool ShowProgressOnZero = true;               // whether the bar of a cup has a beginning at 0 days
    bool ShowNewAwardsBadges = false;             // whether awards that the player hasn't seen are marked
    std::string AwardsServer, ProfileServer;      // the address of the awards server ends with a slash
    // Whether each start of the game asks the servers only for what is new since the last one.
    bool AsksOnlyForNews = false;
    std::vector<CrownSettings> Crowns;

    const CrownSettings* FindCrown(MedalSubType type) const;
};

}  // namespace awards
