#include "services/relayout/GlobalUIUpdateNotifier.h"

#include "core/localization/LocalizationController.h"
#include "core/localization/SdfFontsController.h"
#include "gameplay/records/UserProfileManager.h"

namespace services {

void GlobalUIUpdateNotifier::Start(core::SdfFontsController& fonts,
    core::LocalizationController& texts,
    gameplay::UserProfileManager& profile,
    platform::IQuellAppController& app) {
    const auto request = [this] { LayoutUpdateRequested.Raise(); };
    profile.HasAnyZendeskTicketsChanged.Add(*this, [request](bool) { request(); });
    profile.IsAdsEnabledChanged.Add(*this, [request](bool) { request(); });
    texts.OnLanguageChange.Add(*this, request);
    fonts.FontsUpdated.Add(*this, request);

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
