#include "events/core/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "events/core/api/EventsController.h"
#include "events/core/ui/EventLooks.h"

namespace events {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<EventsSettings>("EventsSettings");
    types.Add<EventPromo>("EventPromo");
    types.Add<EventCard>("EventCard");
    types.Add<EventAwards>("EventAwards");
    core::KnownRecords().Add<MasterConfig>();
}

}  // namespace events
