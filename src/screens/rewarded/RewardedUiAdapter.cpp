#include "screens/rewarded/RewardedUiAdapter.h"

#include "core/container/ProjectContext.h"
#include "screens/rewarded/RewardedPopup.h"
#include "ui/windows/IWindowsManager.h"

namespace screens {

bool RewardedUiAdapter::OpenPopup(const services::RewardedPopupVcSettings& settings) {
    auto* windows = core::ProjectContext::GetInstance<ui::IWindowsManager>();
    return windows && windows->Open<RewardedPopupVc>(settings, {.IsPopup = true});
}

void RewardedUiAdapter::PopupClose() {
    if (auto* windows = core::ProjectContext::GetInstance<ui::IWindowsManager>()) {
        windows->Close<RewardedPopupVc>();
    }
}

}  // namespace screens
