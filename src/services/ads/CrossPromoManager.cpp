#include "services/ads/CrossPromoManager.h"

#include "core/container/ProjectContext.h"
#include "platform/ads/IAdsManager.h"
#include "platform/native/IQuellAppController.h"
#include "services/ads/ICrossPromoPlacement.h"
#include "services/scenes/GlobalFade.h"
#include "ui/windows/IWindowsManager.h"

#include <utility>

namespace services {

namespace {

bool IsScreenReady() {
    if (GlobalFade::IsCovering()) return false;  // a level is about to start
    const auto* windows = core::ProjectContext::GetInstance<ui::IWindowsManager>();
    const auto* screen = windows ? dynamic_cast<const ICrossPromoPlacement*>(windows->GetTop()) : nullptr;
    return screen && screen->IsReadyForCrossPromo();
}

}  // namespace

void CrossPromoManager::Start(
    platform::IQuellAppController& app, platform::IAdsManager& ads, AdsStateHandler&) {
    _ads = &ads;
    app.SessionStateChanged.Add(*this, &CrossPromoManager::OnSessionStateChanged);
    SetInitialized();
}

void CrossPromoManager::OnSessionStateChanged(platform::QuellSessionState state) {
    using enum platform::QuellSessionState;
    if (state == started || state == merged) _mayShowThisSession = true;
    TryShowCrossPromo();
}

void CrossPromoManager::TryShowCrossPromo() {
    if (!IsInitialized()) return;  // the menu may open before the ads plugin is ready
    if (!std::exchange(_mayShowThisSession, false) || !IsScreenReady()) return;
    if (_ads->IsEnabled(platform::AdKind::CrossPromo) && !_ads->IsCrossPromoShown()) _ads->ShowCrossPromo({});
}

}  // namespace services
