#pragma once

#include "events/core/life/EventFiles.h"
#include "events/postcard/cards/PostcardState.h"

#include <cstdint>
#include <string>
#include <vector>

namespace events::postcard {

// The stored records of postcards, below "com.quellmoor.events.postcard".

/// One postcard event in the files "common_data" and "finish_data".
struct PostcardEventMetaData : EventRecord {};

struct PostcardLevelProgressData {
    std::uint32_t StageIndex = 0;       // the index of the level's card; all indexes count from 0
    std::uint32_t LocalLevelIndex = 0;  // the level's index on its card
    std::string LevelId;
    float LevelProgress = 0;  // 0..1, how much of the level is done
    std::uint32_t Difficulty = 0;
    core::StoredEnum<PostcardLevelState> State = PostcardLevelState::Locked;
    std::uint32_t GlobalLevelIndex = 0;  // the level's index over all cards
    std::uint32_t BackgroundId = 0;
};

struct PostcardEventProgressData {
    bool IsCompleted = false;
    std::uint32_t LevelsTotalCached = 0;  // the number of levels in the last balance
    std::uint32_t CurrentStageCompletedCounter = 0;
    std::uint32_t CurrentStageIndex = 0;
    std::uint32_t CompletedLevelGlobalCounter = 0;  // the number of won levels on all cards
    bool HasUnwatchedStep = false;  // a level was won, and the event's screen hasn't shown it yet
    std::vector<PostcardLevelProgressData> LevelsProgress;  // the progress in each level that was begun
};

/// The content of the file "progresses/ID", one for each event.
struct PostcardEventData {
    std::uint32_t Onboarding = 0;
    PostcardEventProgressData ProgressData;
    std::uint32_t StagesCount = 0;
};

}  // namespace events::postcard

template <>
inline constexpr auto core::StoredForm<events::postcard::PostcardEventMetaData> =
    events::EventRecordFields.Fields.Apply([](const auto&... shared) {
        return core::Record({.Class = 12},
            core::Stored(10, &events::EventRecord::PackagesData),
            core::StoredArray(11, &events::EventRecord::Avatars),
            shared...);  // unlike in the other kinds of events, these come last
    });
template <>
inline constexpr auto core::StoredForm<events::postcard::PostcardLevelProgressData> = core::Record(
    {.Class = 22},
    core::Stored(1, &events::postcard::PostcardLevelProgressData::StageIndex),
    core::Stored(2, &events::postcard::PostcardLevelProgressData::LocalLevelIndex),
    core::Stored(3, &events::postcard::PostcardLevelProgressData::LevelId),
    core::Stored(4, &events::postcard::PostcardLevelProgressData::LevelProgress),
    core::Stored(5, &events::postcard::PostcardLevelProgressData::Difficulty),
    core::Stored(6, &events::postcard::PostcardLevelProgressData::State),
    core::Stored(7, &events::postcard::PostcardLevelProgressData::GlobalLevelIndex),
    core::Stored(8, &events::postcard::PostcardLevelProgressData::BackgroundId));
template <>
inline constexpr auto core::StoredForm<events::postcard::PostcardEventProgressData> = core::Record(
    {.Class = 21},
    core::Stored(1, &events::postcard::PostcardEventProgressData::IsCompleted),
    core::Stored(2, &events::postcard::PostcardEventProgressData::LevelsTotalCached),
    core::Stored(3, &events::postcard::PostcardEventProgressData::CurrentStageCompletedCounter),
    core::Stored(4, &events::postcard::PostcardEventProgressData::CurrentStageIndex),
    core::Stored(5, &events::postcard::PostcardEventProgressData::CompletedLevelGlobalCounter),
    core::Stored(6, &events::postcard::PostcardEventProgressData::HasUnwatchedStep),
    core::Stored(7, &events::postcard::PostcardEventProgressData::LevelsProgress));
template <>
inline constexpr auto core::StoredForm<events::postcard::PostcardEventData> = core::Record(
    {.Container = 4, .Class = 20},
    core::Stored(1, &events::postcard::PostcardEventData::Onboarding),
    core::Stored(2, &events::postcard::PostcardEventData::ProgressData),
    core::Stored(3, &events::postcard::PostcardEventData::StagesCount));
