#include "events/core/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "events/core/api/EventsController.h"
#include "events/core/life/GradualLaunch.h"
#include "events/core/packages/EventColors.h"
#include "events/core/packages/PackageRecords.h"
#include "events/core/ui/AvatarBadge.h"
#include "events/core/ui/BeforeWin.h"
#include "events/core/ui/EventBannerArt.h"
#include "events/core/ui/EventLooks.h"
#include "events/core/ui/EventTutorial.h"
#include "events/core/ui/LockedPanel.h"
#include "events/core/ui/LookByTheme.h"
#include "events/core/ui/RockingGift.h"

namespace events {

void RegisterTypes() {
    engine::Types()
        .Add<EventsSettings,
            EventPromo,
            EventCard,
            EventAwards,
            AvatarBadge,
            BeforeWin,
            EventColors,
            EventBannerArt,
            EventTutorial,
            LockedPanel,
            LookByTheme,
            RockingGift>();
    engine::Types()
        .AllowInPackages<EventAwards, EventCard, EventColors, EventPromo, LookByTheme, RockingGift>();
    engine::Types().AllowInPackages({"events/ui/award",
        "events/ui/banner",
        "events/ui/before_win",
        "events/ui/panel",
        "events/ui/tutorial",
        "events/ui/tutorial_page"});

    core::KnownRecords().Add<MasterConfig, GradualLaunchConfig, CdnResponse, PackagesCachingControllerData>();
}

}  // namespace events
