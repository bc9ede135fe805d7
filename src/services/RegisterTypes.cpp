#include "services/RegisterTypes.h"

#include "core/serializer/RecordNames.h"
#include "engine/data/Types.h"
#include "services/ads/AdsSettings.h"
#include "services/avatars/AvatarView.h"
#include "services/features/NewsBadge.h"
#include "services/notifications/LocalNotificationScheduler.h"
#include "services/overlay/GlobalFade.h"
#include "services/overlay/InputLocker.h"
#include "services/popups/ActionSheet.h"
#include "services/rateus/RateUsConfig.h"
#include "services/rateus/RateUsData.h"
#include "services/rateus/RateUsMigrationData.h"
#include "services/rewarded/RewardedSettings.h"
#include "services/support/UnsentLetters.h"

namespace services {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<ActionSheetWindowController>("ActionSheetWindowController");
    types.Add<AdsSettings>("AdsSettings");
    types.Add<AvatarView>("AvatarView");
    types.Add<AvatarsSettings>("AvatarsSettings");
    types.Add<GlobalFade>("GlobalFade");
    types.Add<InputLocker>("InputLocker");
    types.Add<NewsBadge>("NewsBadge");
    types.Add<RateUsConfig>("RateUsConfig");
    types.Add<RateUsMigrationData>("RateUsMigrationData");
    types.Add<ReminderSettings>("ReminderSettings");
    types.Add<RewardedManagerSettings>("RewardedManagerSettings");
    core::KnownRecords().Add<PlayerAvatarsData>();
    core::KnownRecords().Add<RateUsData>();
    core::KnownRecords().Add<UnsentLetters>();
}

}  // namespace services
