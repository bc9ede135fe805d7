#pragma once

#include "events/core/life/EventType.h"

namespace events::preparation {

/// Of its own levels.
inline constexpr gameplay::ModeFacts Mode{gameplay::GameMode{3}, "CorePreparation", "preparation", "liveops"};

/// What it is called and what its packages bring. For tools, too.
const EventTypeInfo& PreparationInfo();

}  // namespace events::preparation
