#include "gallery/RegisterTypes.h"

#include "engine/data/Types.h"
#include "gallery/events/EventsGallery.h"
#include "gallery/events/LevelBubble.h"
#include "gallery/events/MapGallery.h"
#include "gallery/events/PostcardGallery.h"
#include "gallery/events/PreparationGallery.h"
#include "gallery/features/FeatureServices.h"
#include "gallery/features/FeaturesGallery.h"
#include "gallery/features/MadeUpAwards.h"
#include "gallery/features/TournamentsGallery.h"
#include "gallery/ui/RegisterUiTypes.h"

namespace gallery {

void RegisterTypes() {
    RegisterUiTypes();
    engine::Types()
        .Add<EventsGallery,
            FeatureServices,
            FeaturesGallery,
            LevelBubble,
            MadeUpAwards,
            MapGallery,
            PostcardGallery,
            PreparationGallery,
            ShowcaseSettings,
            TournamentsGallery>();
}

}  // namespace gallery
