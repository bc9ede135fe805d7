#include "events/core/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "events/core/api/EventsController.h"

namespace events {

void RegisterTypes() {
    engine::Types().Add<EventsSettings>("EventsSettings");
    core::KnownRecords().Add<MasterConfig>();
}

}  // namespace events
