#include "awards/RegisterTypes.h"

#include "awards/AwardsSettings.h"
#include "awards/server/AwardsCatalog.h"
#include "awards/ui/AwardShelf.h"
#include "awards/ui/AwardsPane.h"
#include "awards/ui/AwardsTab.h"
#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"

namespace awards {

void RegisterTypes() {
    engine::Types()
        .Add<AwardCell,
            AwardPicture,
            AwardShelf,
            AwardsManagerSettings,
            AwardsPane,
            AwardsTab,
            AwardsWindow>();
    core::KnownRecords()
        .Add<AwardsDataModel,
            AwardsSyncData,
            AwardsCatalogResponseModel,
            UserAwardsResponseModel,
            UserClaimedAwardsModel,
            AwardsMigrationResponseModel>();
}

}  // namespace awards
