#pragma once

#include "engine/base/EnumNames.h"
#include "engine/layout/Rect.h"

#include <array>
#include <cstdint>
#include <string>

namespace events {

/// How an event chooses a level, and what counts in it.
enum class EventLevelMode : std::int32_t { Self = 0, Any = 1, Universal = 2, ScorePoints = 3 };
engine::AsWritten Names(EventLevelMode);

/// A level that an event wants played. The game hands it back with all that happens in that level.
struct EventPlayRequest {
    std::uint32_t EventType = 0;
    std::uint32_t EventId = 0;
    std::string EventAnalyticsId;
    std::uint32_t Segment = 0;
    EventLevelMode LevelMode = EventLevelMode::Self;
    std::uint32_t LevelNum = 0;  // what the player reads
    std::string LevelId;         // within the event's levels
    std::uint32_t Difficulty = 0;
    float Progress = 0;                    // as the event keeps it
    engine::Ref<engine::Rect> PlayButton;  // where it was started; none: elsewhere
};

}  // namespace events
