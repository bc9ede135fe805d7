#include "services/ads/AdsStateHandler.h"

#include "core/container/ProjectContext.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/UserProfileManager.h"
#include "platform/ads/IAdsManager.h"

#include <algorithm>
#include <limits>

namespace services {

void AdsStateHandler::OnInitialize() {
    _ads = core::ProjectContext::GetInstance<platform::IAdsManager>();
    auto& user = *core::ProjectContext::GetInstance<gameplay::UserProfileManager>();
    user.IsAdsEnabledChanged.Add(*this, &AdsStateHandler::SetAreAdsEnabled);
    SetAreAdsEnabled(user.IsAdsEnabled());
    auto& game = *core::ProjectContext::GetInstance<gameplay::GameProfileManager>();
    game.LevelsAttemptsCountChanged.Add(*this, &AdsStateHandler::SetLevelAttempts);
    SetLevelAttempts(game.TotalLevelsAttempts());
    SetInitialized();
}

void AdsStateHandler::SetAreAdsEnabled(bool areEnabled) {
    using enum platform::AdKind;
    for (const auto kind : {Banner, Interstitial, Rewarded, CrossPromo}) _ads->SetIsEnabled(kind, areEnabled);
    if (!areEnabled) _ads->SetAdFreeMark(true);  // for good: who switches them on again keeps it
}

void AdsStateHandler::SetLevelAttempts(std::uint32_t total) {
    constexpr std::uint32_t most = std::numeric_limits<int>::max();
    _ads->SetLevelAttempt(static_cast<int>(std::min(total, most)));
}

}  // namespace services
