#pragma once

#include "events/core/life/EventFiles.h"

#include <cstdint>
#include <vector>

namespace events::map {

// The stored records of maps, below "com.quellmoor.events.map-simple".

/// One map event in the files "common_data" and "finish_data".
struct MapSimpleEventMetaData : EventRecord {};

struct MapSimpleEventProgressData {
    bool IsCompleted = false;
    std::vector<std::uint32_t> LevelsByStages;  // the number of levels in each stage of the last balance
    std::uint32_t CurrentLevelLocalIndex = 0;   // levels won since the present stage began
    std::uint32_t CurrentStageIndex = 0;        // from 0
    std::uint32_t CurrentLevelGlobalIndex = 0;  // levels that the player has really won, over all stages
    float CurrentLevelProgress = 0;             // 0..1, how much of the current level is done
    bool HasUnwatchedStep = false;              // a level was won, and the event's screen hasn't shown it yet
};

/// The content of the file "progresses/ID", one for each event.
struct MapSimpleEventData {
    std::uint32_t Onboarding = 0;
    MapSimpleEventProgressData ProgressData;
};

}  // namespace events::map

template <>
inline constexpr auto core::StoredForm<events::map::MapSimpleEventMetaData> = core::Record(
    {.Class = 12}, events::EventRecordFields, core::Stored(10, &events::EventRecord::PackagesData));
template <>
inline constexpr auto core::StoredForm<events::map::MapSimpleEventProgressData> = core::Record({.Class = 21},
    core::Stored(1, &events::map::MapSimpleEventProgressData::IsCompleted),
    core::StoredArray(2, &events::map::MapSimpleEventProgressData::LevelsByStages),
    core::Stored(3, &events::map::MapSimpleEventProgressData::CurrentLevelLocalIndex),
    core::Stored(4, &events::map::MapSimpleEventProgressData::CurrentStageIndex),
    core::Stored(5, &events::map::MapSimpleEventProgressData::CurrentLevelGlobalIndex),
    core::Stored(6, &events::map::MapSimpleEventProgressData::CurrentLevelProgress),
    core::Stored(7, &events::map::MapSimpleEventProgressData::HasUnwatchedStep));
template <>
inline constexpr auto core::StoredForm<events::map::MapSimpleEventData> = core::Record(
    {.Container = 4, .Class = 20},
    core::Stored(1, &events::map::MapSimpleEventData::Onboarding),
    core::Stored(2, &events::map::MapSimpleEventData::ProgressData));
