#include "events/core/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "events/core/api/EventsController.h"
#include "events/core/gallery/EventsGallery.h"
#include "events/core/life/GradualLaunch.h"
#include "events/core/packages/EventColors.h"
#include "events/core/packages/PackageRecords.h"
#include "events/core/ui/BeforeWin.h"
#include "events/core/ui/EventBannerArt.h"
#include "events/core/ui/EventLooks.h"
#include "events/core/ui/EventTutorial.h"
#include "events/core/ui/LockedPanel.h"
#include "events/core/ui/LookByTheme.h"

namespace events {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<EventsSettings>("EventsSettings");
    types.Add<EventPromo>("EventPromo");
    types.Add<EventCard>("EventCard");
    types.Add<EventAwards>("EventAwards");
    types.Add<AvatarBadge>("AvatarBadge");
    types.Add<BeforeWin>("BeforeWin");
    types.Add<EventColors>("EventColors");
    types.Add<EventsGallery>("EventsGallery");
    types.Add<EventsGalleryServices>("EventsGalleryServices");
    types.Add<EventBannerArt>("EventBannerArt");
    types.Add<EventTutorial>("EventTutorial");
    types.Add<LockedPanel>("LockedPanel");
    types.Add<LookByTheme>("LookByTheme");

    auto& records = core::KnownRecords();
    records.Add<MasterConfig>();
    records.Add<GradualLaunchConfig>();
    records.Add<CdnResponse>();
    records.Add<PackagesCachingControllerData>();
}

}  // namespace events
