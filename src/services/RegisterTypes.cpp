#include "services/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "services/avatars/AvatarView.h"
#include "services/features/NewsBadge.h"
#include "services/popups/ActionSheet.h"
#include "services/rateus/RateUsConfig.h"
#include "services/rateus/RateUsData.h"
#include "services/rewarded/RewardedSettings.h"
#include "services/scenes/GlobalFade.h"
#include "services/support/UnsentLetters.h"

namespace services {

void RegisterTypes() {
    engine::Types()
        .Add<ActionSheetWindowController,
            AvatarView,
            AvatarsSettings,
            GlobalFade,
            NewsBadge,
            RateUsConfig,
            RewardedManagerSettings>();
    engine::Types().Add<RateUsData>("RateUsMigrationData");
    engine::Types().AllowInPackages({"avatars/avatar"});
    core::KnownRecords().Add<PlayerAvatarsData, RateUsData, UnsentLetters>();
}

}  // namespace services
