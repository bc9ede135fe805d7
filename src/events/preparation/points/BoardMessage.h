#pragma once

#include "events/preparation/points/CardNumbers.h"

namespace events {
class LiveEvent;
}

namespace events::preparation {

/// Says over the board that a gift is ready, while the player plays on.
void TellOnBoard(const LiveEvent& event, const PassedStep& step, int steps);

}  // namespace events::preparation
