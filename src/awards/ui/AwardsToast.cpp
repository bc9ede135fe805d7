#include "awards/ui/AwardsToast.h"

#include "awards/Reports.h"
#include "engine/net/Reachability.h"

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
    if (_toast->GetNode().Active()) _toast->PlayHide({}, isAnimated);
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
    const bool isOffline = engine::IsOffline();
    const std::string key = isOffline ? "um_awards_toast_network_no_" : "um_awards_toast_network_bad_";
    _toast->ShowFor(5, key + "title", key + "desc");
    Log.Send("awards_toast_show", {isOffline ? "offline" : "error"});
}

}  // namespace awards
