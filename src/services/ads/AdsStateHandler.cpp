#include "services/ads/AdsStateHandler.h"

#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/UserProfileManager.h"
#include "platform/ads/IAdsManager.h"

#include <algorithm>
#include <limits>

namespace services {

void AdsStateHandler::Start(
    platform::IAdsManager& ads, gameplay::UserProfileManager& user, gameplay::GameProfileManager& game) {
    const auto enable = [&ads](bool areEnabled) {
        using enum platform::AdKind;
        for (const auto kind : {Banner, Interstitial, Rewarded, CrossPromo})
            ads.SetIsEnabled(kind, areEnabled);
        if (!areEnabled) ads.SetAdFreeMark(true);  // the mark stays even if ads are switched on again
    };
    user.IsAdsEnabledChanged.Add(*this, enable);
    enable(user.IsAdsEnabled());
    const auto count = [&ads](std::uint32_t attempts) {
        constexpr std::uint32_t most = std::numeric_limits<int>::max();
        ads.SetLevelAttempt(static_cast<int>(std::min(attempts, most)));
    };
    game.LevelsAttemptsCountChanged.Add(*this, count);
    count(game.TotalLevelsAttempts());
    SetInitialized();
}

}  // namespace services
