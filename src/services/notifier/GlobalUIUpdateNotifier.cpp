#include "services/notifier/GlobalUIUpdateNotifier.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "core/localization/SdfFontsController.h"
#include "gameplay/records/UserProfileManager.h"

namespace services {

void GlobalUIUpdateNotifier::OnInitialize() {
    auto& app = *core::ProjectContext::GetInstance<platform::IQuellAppController>();
    auto& profile = *core::ProjectContext::GetInstance<gameplay::UserProfileManager>();
    const auto request = [this] { LayoutUpdateRequested.Raise(); };
    profile.HasAnyZendeskTicketsChanged.Add(*this, [request](bool) { request(); });
    profile.IsAdsEnabledChanged.Add(*this, [request](bool) { request(); });
    core::ProjectContext::GetInstance<core::LocalizationController>()->OnLanguageChange.Add(*this, request);
    core::ProjectContext::GetInstance<core::SdfFontsController>()->FontsUpdated.Add(*this, request);

    _region = app.GetRegion();
    app.AppStateChanged.Add(*this, [this, &app, request](platform::QuellAppState state) {
        if (state == platform::QuellAppState::background || app.GetRegion() == _region) return;
        _region = app.GetRegion();
        RegionHasChanged.Raise(_region);
        request();
    });
    SetInitialized();
}

}  // namespace services
