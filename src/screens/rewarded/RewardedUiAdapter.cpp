#include "screens/rewarded/RewardedUiAdapter.h"

#include "core/container/ProjectContext.h"
#include "screens/rewarded/RewardedPopup.h"
#include "ui/windows/IWindowsManager.h"

namespace screens {

void RewardedUiAdapter::OpenPopup(const services::RewardedPopupVcSettings& settings) {
    core::ProjectContext::GetInstance<ui::IWindowsManager>()->Open<RewardedPopupVc>(
        settings, {.IsPopup = true});
}

void RewardedUiAdapter::PopupClose() {
    core::ProjectContext::GetInstance<ui::IWindowsManager>()->Close<RewardedPopupVc>();
}

}  // namespace screens
