#include "services/rewarded/RewardedFacade.h"

#include "core/container/ProjectContext.h"
#include "gameplay/records/UserProfileManager.h"

#include <utility>

namespace services {

RewardedFacade::RewardedFacade(
    std::shared_ptr<const RewardedManagerSettings> settings, std::unique_ptr<IRewardedUiAdapter> uiAdapter)
    : _settings(std::move(settings)), _uiAdapter(std::move(uiAdapter)) {}

void RewardedFacade::Start(platform::IConfigController& config, gameplay::UserProfileManager& user) {
    _user = &user;
    // The ads service must exist, but needn't be ready. If it never gets ready, there are no videos, but the
    // game still works.
    core::ProjectContext::AddCallback<platform::IAdsManager>(
        *this,
        [this, &config, &user](platform::IAdsManager& ads) {
            _manager = std::make_unique<services::RewardedManager>(
                RewardedManagerSetup{.Ads = ads, .ConfigController = config, .UiAdapter = *_uiAdapter},
                _settings);
            user.IsAdsEnabledChanged.Add(*this, &RewardedFacade::OnAdsEnabledChanged);
            OnAdsEnabledChanged(user.IsAdsEnabled());
            SetInitialized();
        },
        core::Readiness::Bound);
}

void RewardedFacade::OnAdsEnabledChanged(bool isAdsEnabled) {
    for (const auto& item : _settings->RewardedItems) _manager->SetFreeStatus(item.Key, !isAdsEnabled);
}

void RewardedFacade::SetSettings(std::shared_ptr<const RewardedManagerSettings> settings) {
    _settings = std::move(settings);
    if (!_manager) return;
    _manager->SetSettings(_settings);
    OnAdsEnabledChanged(_user->IsAdsEnabled());
}

void RewardedFacade::GetReward(const std::string& rewardKey,
    AdCompletedCallback adCompleted,
    RequestCompletedCallback requestCompleted,
    std::optional<int> sortingOrder) {
    if (IsProcessingRequest()) return;
    auto follow = [adCompleted = std::move(adCompleted),
                      requestCompleted = std::move(requestCompleted),
                      result = std::make_shared<RewardRequestCompletionData>()](const RewardReport& report) {
        if (report.State == RewardedState::CompletedAd) {
            result->AdCompleted = true;
            result->RewardsCount = report.RewardCount;
            result->AdditionalData = report.AdditionalData;
            if (adCompleted) adCompleted(report.RewardCount, report.AdditionalData);
        } else if (report.State == RewardedState::FinallyDone || report.State == RewardedState::Error) {
            result->FinishState = report.State;
            result->FallbackData = report.Fallback;
            if (requestCompleted) requestCompleted(*result);
        }
    };
    _manager->GetReward({.Key = rewardKey, .SortingOrder = sortingOrder}, std::move(follow));
}

}  // namespace services
