#pragma once

#include "core/container/Service.h"
#include "platform/native/IQuellAppController.h"

namespace core {
class LocalizationController;
class SdfFontsController;
}  // namespace core
namespace gameplay {
class UserProfileManager;
}

namespace services {

/// Raises an event when screens may have to show other things or need a new layout, for reasons outside of
/// them: another language or region, ads switched on or off, a first ticket at the support desk.
class GlobalUIUpdateNotifier final : public core::Service<core::SdfFontsController,
                                         core::LocalizationController,
                                         gameplay::UserProfileManager,
                                         platform::IQuellAppController> {
public:
    engine::Event<> LayoutUpdateRequested;
    engine::Event<platform::QuellRegion> RegionHasChanged;  // raised before the event for the layout
    platform::QuellRegion DeviceRegionCache() const { return _region; }

private:
    void Start(core::SdfFontsController& fonts,
        core::LocalizationController& texts,
        gameplay::UserProfileManager& profile,
        platform::IQuellAppController& app) override;

    platform::QuellRegion _region = platform::QuellRegion::Other;
};

}  // namespace services
