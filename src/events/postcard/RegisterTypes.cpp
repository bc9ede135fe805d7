#include "events/postcard/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "events/postcard/PostcardEvent.h"
#include "events/postcard/PostcardRecords.h"
#include "events/postcard/PostcardScreen.h"
#include "events/postcard/cards/TutorialHand.h"
#include "events/postcard/gallery/PostcardGallery.h"

namespace events::postcard {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<CardAnimation>("CardAnimation");
    types.Add<LevelBubble>("LevelBubble");
    types.Add<Postcard>("Postcard");
    types.Add<PostcardCell>("PostcardCell");
    types.Add<PostcardGallery>("PostcardGallery");
    types.Add<PostcardLook>("PostcardLook");
    types.Add<PostcardScreen>("PostcardScreen");
    types.Add<TutorialHand>("TutorialHand");
    auto& records = core::KnownRecords();
    records.Add<CommonEventsData<PostcardEventMetaData>>();
    records.Add<FinishedEventsData<PostcardEventMetaData>>();
    records.Add<PostcardEventData>();
    KindSamples().push_back({&PostcardInfo(), "sea_mail"});
}

}  // namespace events::postcard
