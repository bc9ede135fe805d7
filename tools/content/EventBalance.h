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

/// An award of an event, as a row of awards.xml describes it.
struct PlannedAward {
    std::uint32_t Value = 0;  // the award's number in the event's balance
    std::uint32_t Id = 0;     // the award's number in the catalog of all awards
    std::string Name, Picture;
};

/// The files from which an event's balance is made.
struct EventPlan {
    const events::EventTypeInfo* Kind = nullptr;
    engine::XmlElement Event;   // event.xml
    std::string File;           // the path of event.xml, for messages about faults
    engine::XmlElement Screen;  // screen.xml
    std::vector<PlannedAward> Awards;
    std::vector<gameplay::LevelData> Levels;  // in the order in which they are played
};

/// What can count in an event: its own levels, or, for a preparation, also any `levels` or `points` of the
/// game.
std::vector<std::string> WaysToCount(const EventPlan& plan);

/// The balance in the form that the game reads for this kind of event, such as the stages of a map. `counts`
/// is one of `WaysToCount`. Throws if the plan has a fault.
std::vector<platform::RpkResource> MakeBalance(const EventPlan& plan, const std::string& counts);

}  // namespace tools
