#pragma once

#include "core/container/IFeature.h"

namespace services {

/// The game's interface to the daily levels.
class IDailyChallengeFacade : public core::IFeature {
public:
    /// Opens the calendar at this month, or at its latest one if it doesn't have this month. Returns false if
    /// there is no calendar.
    virtual bool OpenCalendar(int year, int month) = 0;
};

}  // namespace services
