#pragma once

#include "core/container/IFeature.h"

namespace services {

/// The game's interface to the daily levels.
class IDailyChallengeFacade : public core::IFeature {
public:
    /// Opens the calendar at this month. Returns false if the calendar doesn't have it.
    virtual bool OpenCalendar(int year, int month) = 0;
};

}  // namespace services
