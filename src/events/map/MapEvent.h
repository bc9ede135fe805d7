#pragma once

#include "events/core/life/EventType.h"

namespace events::map {

inline constexpr const char* SaveFolder = "com.quellmoor.events.map-simple";

/// The game mode of a map event's own levels.
inline constexpr gameplay::ModeFacts Mode{gameplay::GameMode{5}, "CoreMapsSimple", "maps", "liveops"};

/// The names of map events and the files of their packages. Used by tools, too.
const EventTypeInfo& MapInfo();

}  // namespace events::map
