#pragma once

#include "awards/state/AwardsData.h"
#include "engine/assets/Assets.h"
#include "engine/draw/Sprite.h"

#include <memory>
#include <string>
#include <vector>

namespace awards {

struct AwardBook;

/// How a tournament's medal looks.
struct CrownSettings {
    void Fields(engine::Visitor& visit);
    MedalSubType CrownType = MedalSubType::None;
    engine::Lazy<engine::Sprite> Medal;
    engine::Lazy<engine::Sprite> CrownSprite;  // none: the medal hangs without one
    engine::Color RankColor;                   // of what is struck into the medal
};

/// assets/awards/settings.xml. A game without that file has no awards.
struct AwardsManagerSettings {
    void Fields(engine::Visitor& visit);
    ActiveOptions Options = ActiveOptions::None;  // the tabs
    bool EnabledSwipes = true;                    // between them
    bool ShowProgressOnZero = true;               // below a cup without any day
    bool ShowNewAwardsBadges = false;             // marks what is new
    std::string AwardsServer, ProfileServer;      // the first ends with a slash
    std::shared_ptr<const AwardBook> Book;  // which awards there are until a server has said so; none: none
    std::vector<CrownSettings> Crowns;

    const CrownSettings* FindCrown(MedalSubType type) const;
};

}  // namespace awards
