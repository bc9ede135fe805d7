#pragma once

#include "events/core/life/EventType.h"

namespace events::map {

inline constexpr const char* SaveFolder = "com.quellmoor.events.map-simple";

/// Of its own levels.
inline constexpr gameplay::ModeFacts Mode{gameplay::GameMode{5}, "CoreMapsSimple", "maps", "liveops"};

/// What it is called and what its packages bring. For tools, too.
const EventTypeInfo& MapInfo();

}  // namespace events::map
