#include "services/rateus/RateUsConfig.h"

namespace services {

void RateUsConfig::Fields(RateUsConfig& self, engine::Visitor& visit) {
    visit("isEnabled", self.IsEnabled);
    visit("impressions", self.Impressions);
    visit("interval", self.Interval);
    visit("actualLevelError", self.ActualLevelError);
    visit("prevLevelError", self.PrevLevelError);
    visit("prevLevelCounted", self.PrevLevelCounted);
    visit("daysAfterRate", self.DaysAfterRate);
    visit("daysAfterCrash", self.DaysAfterCrash);
    visit("daysAfterAnr", self.DaysAfterAnr);
    visit("mode", self.Mode);
    visit("noButtonMode", self.NoButtonMode);
}

}  // namespace services
