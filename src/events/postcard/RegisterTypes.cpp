#include "events/postcard/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "events/postcard/PostcardEvent.h"
#include "events/postcard/PostcardRecords.h"
#include "events/postcard/PostcardScreen.h"
#include "events/postcard/cards/CardAnimation.h"
#include "events/postcard/cards/TutorialHand.h"

namespace events::postcard {

void RegisterTypes() {
    engine::Types().Add<CardAnimation, Postcard, PostcardCell, PostcardLook, PostcardScreen, TutorialHand>();
    engine::Types().AllowInPackages<CardAnimation, PostcardLook, TutorialHand>();
    engine::Types().AllowInPackages(
        {"events/postcard/screen", "events/postcard/card", "events/postcard/cell", "events/postcard/ring"});
    core::KnownRecords()
        .Add<CommonEventsData<PostcardEventMetaData>,
            FinishedEventsData<PostcardEventMetaData>,
            PostcardEventData>();
    gameplay::AddMode(Mode);
}

}  // namespace events::postcard
