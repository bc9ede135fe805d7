#include "events/core/config/EventsSettings.h"

#include <algorithm>

namespace events {

void EventKindSettings::Fields(EventKindSettings& self, engine::Visitor& visit) {
    visit("kind", self.Kind);
    visit("isEnabledByDefault", self.IsEnabledByDefault);
    visit("countsOwnLevels", self.CountsOwnLevels);
    visit("cardPriority", self.CardPriority);
    visit("cards", self.Cards);
    visit("anyLevelModes", self.AnyLevelModes);
    visit("pointsModes", self.PointsModes);
    visit("reportsAnyLevels", self.ReportsAnyLevels);
    visit("reportsPointsLevels", self.ReportsPointsLevels);
    visit("segment", self.Segment);
    visit("variant", self.Variant);
    visit("beginsNothingNew", self.BeginsNothingNew);
    visit("isHidden", self.IsHidden);
    visit("winDelay", self.WinDelay);
}

void EventsSettings::Fields(EventsSettings& self, engine::Visitor& visit) {
    visit("kinds", self.Kinds);
    visit("accountedModes", self.AccountedModes);
    visit("configUrl", self.ConfigUrl);
    visit("networksUrl", self.NetworksUrl);
    visit("timeoutConfig", self.TimeoutConfig);
    visit("timeoutPackage", self.TimeoutPackage);
    visit("forgetsStoredOffer", self.ForgetsStoredOffer);
    visit("opensWithFade", self.OpensWithFade);
}

const EventKindSettings& EventsSettings::Of(std::string_view kind) const {
    static const EventKindSettings standard;
    const auto found = std::ranges::find(Kinds, kind, &EventKindSettings::Kind);
    return found == Kinds.end() ? standard : *found;
}

}  // namespace events
