#pragma once

#include "core/container/IFeature.h"

namespace services {

/// One level for each day of the calendar, as the game sees it.
class IDailyChallengeFacade : public core::IFeature {};

}  // namespace services
