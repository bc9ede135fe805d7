#include "screens/game/HintContent.h"

#include "core/container/ProjectContext.h"
#include "core/storage/Deed.h"
#include "engine/base/Clock.h"
#include "gameplay/HapticController.h"
#include "gameplay/board/Aim.h"
#include "gameplay/board/GameController.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/UserProfileManager.h"
#include "platform/analytics/QuellMoorAnalytics.h"
#include "services/Constants.h"
#include "services/analytics/GameAnalyticsController.h"
#include "services/rewarded/RewardedFacade.h"

#include <algorithm>
#include <utility>

namespace screens {

using core::ProjectContext;

void GameWindowHintController::OnInit(const std::any&) {
    _game = ProjectContext::GetInstance<gameplay::GameController>();
    _profile = ProjectContext::GetInstance<gameplay::GameProfileManager>();
    _settings = ProjectContext::GetInstance<gameplay::UserProfileManager>();
    View().Initialize(static_cast<int>(_profile->HintsCount()));
}

void GameWindowHintController::Follow() {
    View().OnClick.Add(OnTop(), [this] { OnClick(); });
    _game->ModelChanged.Add(OnTop(), [this] { UpdateButtonAvailability(); });
    _settings->IsAdsEnabledChanged.Add(OnTop(), [this](bool) { UpdateButtonAvailability(); });
    _profile->HintsCountChanged.Add(OnTop(), [this](std::uint32_t) { UpdateAmount(); });
    UpdateButtonAvailability();
    UpdateAmount();
}

void GameWindowHintController::UpdateButtonAvailability() {
    View().SetInteractable(_game->IsHintAvailable());
    View().Badge().GetNode().SetActive(_settings->IsAdsEnabled());
}

void GameWindowHintController::UpdateAmount() {
    const int shown = View().Amount(), hints = static_cast<int>(_profile->HintsCount());
    if (hints != shown) View().UpdateAmount(hints, hints > shown);
}

void GameWindowHintController::OnClick() {
    const double now = engine::Clock().UnscaledTime;
    // The second tap of a double tap neither uses a hint nor offers a video.
    if (now - std::exchange(_lastTap, now) < gameplay::DoubleTapTime) return;
    ProjectContext::GetInstance<gameplay::HapticController>()->Play(engine::HapticPattern::Selection);
    if (!_settings->IsAdsEnabled()) {
        _game->ShowHint();
        return;
    }
    const std::uint32_t hints = _profile->HintsCount();
    if (hints == 0) return RequestHints();
    const core::Deed sale(*ProjectContext::GetInstance<core::LocalStorage>());
    if (!_game->ShowHint()) return;
    _profile->SetHintsCount(hints - 1);
}

void GameWindowHintController::RequestHints() {
    // The last heart is lost, and the popup that offers new hearts is about to open. A second one must not
    // open.
    if (_game->IsLosing()) return;
    const auto& analytics = *ProjectContext::GetInstance<services::GameAnalyticsController>();
    analytics.SendHintNeeded();
    // The player gets the reward even if this window is gone by then.
    const auto earned = [profile = _profile, report = analytics.HintAdd()](int count, const auto&) mutable {
        profile->AddHints(static_cast<std::uint32_t>(std::max(count, 0)));
        report.Send();
    };
    ProjectContext::GetInstance<services::RewardedFacade>()->GetReward(
        std::string(services::Constants::AdsPlacements::GameHintRewarded), earned, {});
}

}  // namespace screens
