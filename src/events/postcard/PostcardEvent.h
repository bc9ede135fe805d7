#pragma once

#include "events/core/life/EventType.h"

namespace events::postcard {

inline constexpr const char* SaveFolder = "com.quellmoor.events.postcard";

/// The game mode of a postcard event's own levels.
inline constexpr gameplay::ModeFacts Mode{gameplay::GameMode{4}, "CorePostcards", "postcards", "liveops"};

const EventTypeInfo& PostcardInfo();

}  // namespace events::postcard
