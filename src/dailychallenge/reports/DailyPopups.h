#pragma once

#include "dailychallenge/reports/DailyEvents.h"

namespace dailychallenge {

/// Says why a day can't be played, once the player has a moment for it.
void Tell(PopupReason why);

}  // namespace dailychallenge
