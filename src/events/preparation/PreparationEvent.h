#pragma once

#include "events/core/life/EventType.h"

namespace events::preparation {

/// The game mode of a preparation event's own levels.
inline constexpr gameplay::ModeFacts Mode{gameplay::GameMode{3}, "CorePreparation", "preparation", "liveops"};

/// The names of preparation events and the files of their packages. Used by tools, too.
const EventTypeInfo& PreparationInfo();

}  // namespace events::preparation
