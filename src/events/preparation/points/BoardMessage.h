#pragma once

#include "events/preparation/field/FieldLook.h"
#include "events/preparation/points/CardNumbers.h"

namespace events {
class LiveEvent;
}

namespace events::preparation {

/// Shows over the board that a gift is ready. The level goes on.
void TellOnBoard(const LiveEvent& event, const FieldLook& look, const PassedStep& step, int steps);

}  // namespace events::preparation
