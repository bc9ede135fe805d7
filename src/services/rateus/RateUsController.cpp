#include "services/rateus/RateUsController.h"

#include "core/container/ProjectContext.h"
#include "platform/config/IConfigController.h"
#include "platform/native/IQuellUtils.h"

namespace services {

void RateUsController::OnInitialize() {
    using core::ProjectContext;
    _utils = ProjectContext::GetInstance<platform::IQuellUtils>();
    _logic = std::make_unique<RateUsLogicController>(_defaults,
        *ProjectContext::GetInstance<core::LocalStorage>(),
        *ProjectContext::GetInstance<platform::IConfigController>(),
        *_utils);
    SetInitialized();
}

bool RateUsController::ShowRateDialog(RateUsAnalytics::Placement placement) {
    if (!IsInitialized()) return false;
    constexpr int delayMs = 500;  // the win screen comes to rest first
    auto reasons = std::set{RateUsAnalytics::RateFailedReason::other};
    bool isShown = false;
    if (_logic->NeedShowRateUs()) {
        _logic->RegisterEvent(RateEventType::ShowingRateUs);
        isShown = _utils->ShowRateDialog(delayMs);
    } else {
        reasons = _logic->LastFailedReasons();
    }
    _logic->ClearCachedResponse();
    if (isShown) {
        RateUsAnalytics::SendDisplayEvent(_logic->SuccessCounter(), placement);
    } else {
        RateUsAnalytics::SendFailedEvent(_logic->SuccessCounter(), placement, reasons);
    }
    return isShown;
}

}  // namespace services
