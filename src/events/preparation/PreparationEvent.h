#pragma once

#include "events/core/life/EventType.h"

namespace events::preparation {

/// The game mode of its own levels.
inline constexpr gameplay::ModeFacts Mode{gameplay::GameMode{3}, "CorePreparation", "preparation", "liveops"};

/// The names of this kind and the files of its packages. Used by tools, too.
const EventTypeInfo& PreparationInfo();

}  // namespace events::preparation
