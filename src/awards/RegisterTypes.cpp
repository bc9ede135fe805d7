#include "awards/RegisterTypes.h"

#include "awards/AwardsSettings.h"
#include "awards/gallery/MadeUpAwards.h"
#include "awards/server/AwardBook.h"
#include "awards/server/AwardsCatalog.h"
#include "awards/ui/AwardShelf.h"
#include "awards/ui/AwardsPane.h"
#include "awards/ui/AwardsTab.h"
#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"

namespace awards {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<AwardBook>("AwardBook");
    types.Add<AwardCell>("AwardCell");
    types.Add<AwardPicture>("AwardPicture");
    types.Add<AwardShelf>("AwardShelf");
    types.Add<AwardsManagerSettings>("AwardsManagerSettings");
    types.Add<AwardsPane>("AwardsPane");
    types.Add<AwardsTab>("AwardsTab");
    types.Add<AwardsWindow>("AwardsWindow");
    types.Add<MadeUpAwards>("MadeUpAwards");
    auto& records = core::KnownRecords();
    records.Add<AwardsDataModel>();
    records.Add<AwardsSyncData>();
    records.Add<AwardsCatalogResponseModel>();
    records.Add<ServerMarks>();
}

}  // namespace awards
