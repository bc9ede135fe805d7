#pragma once

#include "events/preparation/field/FieldLook.h"
#include "events/preparation/points/CardNumbers.h"

#include <functional>

namespace events {
class LiveEvent;
}

namespace events::preparation {

/// Shows over the board that a gift is ready. The level goes on. `onDone` is always called once.
void TellOnBoard(const LiveEvent& event,
    const FieldLook& look,
    const PassedStep& step,
    int steps,
    std::function<void()> onDone);

}  // namespace events::preparation
