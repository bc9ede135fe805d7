#pragma once

#include "engine/base/EnumNames.h"
#include "engine/base/Ref.h"
#include "gameplay/modes/UsedBoosters.h"

#include <any>
#include <cstdint>
#include <string>

namespace engine {
class Rect;
}

namespace events {

/// Which levels count in an event.
enum class EventLevelMode : std::int32_t { Self = 0, Any = 1, Universal = 2, ScorePoints = 3 };
engine::AsWritten Names(EventLevelMode);

/// A level that an event asks the game to play. The event gets this request again with each message about the
/// level.
struct EventPlayRequest {
    std::uint32_t EventType = 0;
    std::uint32_t EventId = 0;
    std::string EventAnalyticsId;
    std::uint32_t Segment = 0;
    EventLevelMode LevelMode = EventLevelMode::Self;
    std::uint32_t LevelNum = 0;  // the level's number, as the player sees it
    std::string LevelId;         // the name of the level in the event's package
    std::uint32_t Difficulty = 0;
    float Progress = 0;  // 0..1, how much of the level was done when it was last saved
    /// The button that started the level, for games whose levels open from there. It ends with its screen.
    engine::Ref<engine::Rect> PlayButton = {};

    // ---- Set by the game with each message about the level
    gameplay::UsedBoosters Boosters = {};
    std::any Data = {};  // further data for this kind of events, see IGameData::EventData
};

}  // namespace events
