#include "gallery/RegisterTypes.h"

#include "engine/data/Types.h"
#include "gallery/events/EventsGallery.h"
#include "gallery/events/LevelBubble.h"
#include "gallery/events/MapGallery.h"
#include "gallery/events/PostcardGallery.h"
#include "gallery/events/PreparationGallery.h"
#include "gallery/features/FeaturesGallery.h"
#include "gallery/features/MadeUpAwards.h"
#include "gallery/features/TournamentsGallery.h"
#include "gallery/ui/RegisterUiTypes.h"

namespace gallery {

void RegisterTypes() {
    RegisterUiTypes();
    engine::Types()
        .Add<EventsGallery,
            EventsGalleryServices,
            FeaturesGallery,
            FeaturesGalleryServices,
            LevelBubble,
            MadeUpAwards,
            MapGallery,
            PostcardGallery,
            PreparationGallery,
            ShowcaseSettings,
            TournamentsGallery>();
}

}  // namespace gallery
