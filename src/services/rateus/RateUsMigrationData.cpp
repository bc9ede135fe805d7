#include "services/rateus/RateUsMigrationData.h"

namespace services {

void RateUsMigrationData::Fields(engine::Visitor& visit) {
    VISIT(SuccessCounter,
        ActualImpressionIndex,
        LastShowSuccess,
        FailedCounter,
        TimeAfterShowingRate,
        AlreadyRated);
}

}  // namespace services
