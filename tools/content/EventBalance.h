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
    std::uint32_t Value = 0;  // the number that balances use
    std::uint32_t Id = 0;     // its number in the awards' catalog
    std::string Name, Picture;
};

/// The files from which an event's balance is made.
struct EventPlan {
    const events::EventTypeInfo* Kind = nullptr;
    engine::XmlElement Event;   // event.xml
    std::string File;           // its path, for faults
    engine::XmlElement Screen;  // screen.xml
    std::vector<PlannedAward> Awards;
    std::vector<gameplay::LevelData> Levels;  // in the order in which they are played
};

/// What counts in an event: its own levels, or, for a preparation, also any `levels` or `points` of the game.
std::vector<std::string> WaysToCount(const EventPlan& plan);

/// The balance in the form that the game reads for this kind of event, such as the stages of a map. Throws if
/// the plan has a fault.
std::vector<platform::RpkResource> MakeBalance(const EventPlan& plan, const std::string& counts = {});

}  // namespace tools
