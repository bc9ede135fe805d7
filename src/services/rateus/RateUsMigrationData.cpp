#include "services/rateus/RateUsMigrationData.h"

namespace services {

void RateUsMigrationData::Fields(RateUsMigrationData& self, engine::Visitor& visit) {
    visit("successCounter", self.SuccessCounter);
    visit("actualImpressionIndex", self.ActualImpressionIndex);
    visit("lastShowSuccess", self.LastShowSuccess);
    visit("failedCounter", self.FailedCounter);
    visit("timeAfterShowingRate", self.TimeAfterShowingRate);
    visit("alreadyRated", self.AlreadyRated);
}

}  // namespace services
