#include "events/preparation/RegisterTypes.h"

#include "engine/data/Types.h"
#include "events/preparation/PreparationEvent.h"
#include "events/preparation/PreparationScreen.h"
#include "events/preparation/points/ProgressCard.h"

namespace events::preparation {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<Field, FieldLook, FieldThing, GiftFlight>();
    types.Add<ProgressCard>("PreparationProgressCard");
    types.Add<PreparationScreen, StepSlot, StepStrip, TappingHand>();
    gameplay::AddMode(Mode);
}

}  // namespace events::preparation
