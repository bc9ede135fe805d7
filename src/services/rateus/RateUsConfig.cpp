#include "services/rateus/RateUsConfig.h"

namespace services {

void RateUsConfig::Fields(engine::Visitor& visit) {
    VISIT(IsEnabled,
        Impressions,
        Interval,
        ActualLevelError,
        PrevLevelError,
        PrevLevelCounted,
        DaysAfterRate,
        DaysAfterCrash,
        DaysAfterAnr,
        Mode,
        NoButtonMode);
}

}  // namespace services
