#include "events/preparation/RegisterTypes.h"

#include "engine/data/Types.h"
#include "events/preparation/PreparationEvent.h"
#include "events/preparation/gallery/PreparationGallery.h"
#include "events/preparation/points/ProgressCard.h"

namespace events::preparation {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<Field>("Field");
    types.Add<FieldLook>("FieldLook");
    types.Add<FieldThing>("FieldThing");
    types.Add<GiftFlight>("GiftFlight");
    types.Add<PreparationGallery>("PreparationGallery");
    types.Add<ProgressCard>("PreparationProgressCard");
    types.Add<PreparationScreen>("PreparationScreen");
    types.Add<StepSlot>("StepSlot");
    types.Add<StepStrip>("StepStrip");
    types.Add<TappingHand>("TappingHand");
    KindSamples().push_back({&PreparationInfo(), "garden_party"});
}

}  // namespace events::preparation
