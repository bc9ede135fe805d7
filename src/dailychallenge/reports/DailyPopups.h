#pragma once

#include "dailychallenge/reports/DailyEvents.h"

namespace dailychallenge {

/// Opens a popup that says why a day can't be played, as soon as no other window is in the way.
void Tell(PopupReason why);

}  // namespace dailychallenge
