#include "events/preparation/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "events/preparation/GiftFlight.h"
#include "events/preparation/PreparationEvent.h"
#include "events/preparation/PreparationScreen.h"
#include "events/preparation/TappingHand.h"
#include "events/preparation/field/EventPreparationItemShine.h"
#include "events/preparation/field/Field.h"
#include "events/preparation/field/FieldLook.h"
#include "events/preparation/field/FieldThing.h"
#include "events/preparation/points/ProgressCard.h"
#include "events/preparation/records/PreparationRecords.h"
#include "events/preparation/strip/StepSlot.h"
#include "events/preparation/strip/StepStrip.h"

namespace events::preparation {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<EventPreparationItemShine, Field, FieldLook, FieldThing, GiftFlight>();
    types.Add<ProgressCard>("PreparationProgressCard");
    types.Add<PreparationScreen, StepSlot, StepStrip, TappingHand>();
    types.AllowInPackages<EventPreparationItemShine, FieldLook>();
    types.AllowInPackages({"events/preparation/screen",
        "events/preparation/burst",
        "events/preparation/card",
        "events/preparation/gift",
        "events/preparation/slot",
        "events/preparation/sparkle",
        "events/preparation/thing"});
    core::KnownRecords()
        .Add<EventsPersistantData,
            EventPersistantData,
            EventConfigData,
            EventPackagesPersistantData,
            EventBalance,
            SegmentBalance>();
    gameplay::AddMode(Mode);
}

}  // namespace events::preparation
