#pragma once

#include "awards/state/AwardsData.h"
#include "engine/data/Fields.h"

#include <cstdint>
#include <vector>

namespace awards {
class AwardsManager;
}

namespace gallery {

/// The made-up awards in assets/gallery/showcase/showcase/awards.xml. They fill the shelves without months of
/// play:
///   ./play --assets assets/gallery/showcase --open awards_screen
struct MadeUpAwards {
    struct Sample {
        void Fields(engine::Visitor& visit);

        std::uint32_t Id = 0;
        int Days = 0, Needed = 0;  // for a cup: the days that were played, and those that are needed
        awards::MedalSubType Crown = awards::MedalSubType::None;
        std::uint32_t Rank = 0;
    };
    void Fields(engine::Visitor& visit) { VISIT(Awards); }

    void GiveTo(awards::AwardsManager& player) const;

    std::vector<Sample> Awards;
};

}  // namespace gallery
