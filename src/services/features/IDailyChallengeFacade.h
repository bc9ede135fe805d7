#pragma once

#include "core/container/IFeature.h"
#include "services/popups/IPopUpProvider.h"

namespace services {

/// One level for each day of the calendar, as the game sees it.
class IDailyChallengeFacade : public core::IFeature, public IPopUpSource {};

}  // namespace services
