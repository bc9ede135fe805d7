#include "events/core/config/EventsSettings.h"

#include <algorithm>

namespace events {

void EventKindSettings::Fields(engine::Visitor& visit) {
    VISIT(Kind,
        IsEnabledByDefault,
        CountsOwnLevels,
        CardPriority,
        Cards,
        AnyLevelModes,
        PointsModes,
        ReportsAnyLevels,
        ReportsPointsLevels,
        Segment,
        Variant,
        BeginsNothingNew,
        IsHidden,
        WinDelay,
        UseOpenFade,
        PopupsSortingIndex,
        OverrideClickSoundId);
}

void EventsSettings::Fields(engine::Visitor& visit) {
    VISIT(Kinds,
        AccountedModes,
        ConfigUrl,
        NetworksUrl,
        TimeoutConfig,
        TimeoutPackage,
        ForgetsStoredOffer,
        OpensWithFade,
        PopupSortingOrder,
        BannerType,
        BannerSystemId,
        SystemId);
}

const EventKindSettings& EventsSettings::Of(std::string_view kind) const {
    static const EventKindSettings standard;
    const auto found = std::ranges::find(Kinds, kind, &EventKindSettings::Kind);
    return found == Kinds.end() ? standard : *found;
}

}  // namespace events
