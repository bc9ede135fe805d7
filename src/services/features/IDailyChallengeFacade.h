#pragma once

#include "core/container/IFeature.h"

namespace services {

/// One level for each day of the calendar, as the game sees it.
class IDailyChallengeFacade : public core::IFeature {
public:
    /// On that month. Whether there is one.
    virtual bool OpenCalendar(int year, int month) = 0;
};

}  // namespace services
