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

/// Tells screens that they may have to show other things, or lay them out anew, for reasons from outside:
/// another language or region, ads switched on or off, a first ticket at the support desk.
class GlobalUIUpdateNotifier final : public core::Service<core::SdfFontsController,
                                         core::LocalizationController,
                                         gameplay::UserProfileManager,
                                         platform::IQuellAppController> {
public:
    engine::Event<> LayoutUpdateRequested;
    engine::Event<platform::QuellRegion> RegionHasChanged;  // before the layout's event
    platform::QuellRegion DeviceRegionCache() const { return _region; }

private:
    void Start(core::SdfFontsController& fonts,
        core::LocalizationController& texts,
        gameplay::UserProfileManager& profile,
        platform::IQuellAppController& app) override;

    platform::QuellRegion _region = platform::QuellRegion::Other;
};

}  // namespace services
