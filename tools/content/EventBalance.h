#pragma once

#include "engine/data/XmlReader.h"
#include "gameplay/records/LevelData.h"
#include "platform/packed/RPKDataPacker.h"

#include <cstdint>
#include <string>
#include <vector>

namespace events {
struct EventTypeInfo;
}

namespace tools {

/// A row of awards.xml.
struct PlannedAward {
    std::uint32_t Value = 0;  // by which balances name it
    std::uint32_t Id = 0;     // in the awards' catalog
    std::string Name, Picture;
};

/// What an event's balance is made from.
struct EventPlan {
    const events::EventTypeInfo* Kind = nullptr;
    engine::XmlElement Event;   // event.xml
    std::string File;           // where it stands, for faults
    engine::XmlElement Screen;  // screen.xml
    std::vector<PlannedAward> Awards;
    std::vector<gameplay::LevelData> Levels;  // in the order of play
};

/// What counts in an event: its own levels, or, for a preparation, also any `levels` or `points` of the game.
std::vector<std::string> WaysToCount(const EventPlan& plan);

/// As the kind's game reads it: a map's stages, say. Throws what is wrong with the plan.
std::vector<platform::RpkResource> MakeBalance(const EventPlan& plan, const std::string& counts = {});

}  // namespace tools
