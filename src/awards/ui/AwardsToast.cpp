#include "awards/ui/AwardsToast.h"

#include "awards/Reports.h"
#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "engine/net/Reachability.h"
#include "services/sound/SoundManager.h"

#include <utility>

namespace awards {

void AwardsToast::Begin(ActiveOptions tab) {
    _tab = tab;
    _failed.clear();
    _wasShown = false;
    _pictures.Failed.RemoveAll(*this);
    _pictures.Failed.Add(*this, &AwardsToast::Follow);
}

void AwardsToast::SetTab(ActiveOptions tab) {
    _tab = tab;
    TryShow();
}

void AwardsToast::End(bool isAnimated) {
    _pictures.Failed.RemoveAll(*this);
    if (!_timer.Running()) return;
    _timer.Stop();
    _toast->PlayHide({}, isAnimated);
}

void AwardsToast::Follow(std::uint32_t award) {
    const auto* meta = _pictures.Find(award);
    const bool isCup = meta && meta->Is(AwardBackendType::dc);
    _failed.insert(isCup ? ActiveOptions::Challenges : ActiveOptions::Events);
    TryShow();
}

void AwardsToast::TryShow() {
    if (_isSubscribed && !_wasShown && _failed.contains(_tab)) Show();
}

void AwardsToast::Subscribe() {
    _toast->OnSubscribe();
    _isSubscribed = true;
    TryShow();
}

void AwardsToast::Unsubscribe() {
    _toast->OnUnsubscribe();
    _isSubscribed = false;
}

void AwardsToast::Show() {
    _wasShown = true;
    const bool isOffline = engine::Reachability() == engine::Reach::None;
    const std::string key = isOffline ? "um_awards_toast_network_no_" : "um_awards_toast_network_bad_";
    const auto& texts = *core::ProjectContext::GetInstance<core::LocalizationController>();
    _toast->OnInit({.TitleText = texts.GetValueByKey(key + "title"),
        .DescriptionText = texts.GetValueByKey(key + "desc"),
        .OnClickEvent = [this] {
            core::ProjectContext::GetInstance<services::SoundManager>()->PlayButtonClick();
            End(true);
        }});
    Log.Send("awards_toast_show", {isOffline ? "offline" : "error"});
    _toast->PlayShow();
    _timer = engine::Run(*this, [this]() -> engine::Routine {
        co_await engine::RealSeconds(5);
        _toast->PlayHide();
    });
}

}  // namespace awards
