#include "services/config/ConfigGroups.h"

#include "platform/config/IConfigController.h"

namespace services {

namespace {

struct ZoomConfigGroup {
    void Fields(engine::Visitor& visit) { VISIT(fullzoom_enable); }
    int fullzoom_enable = 0;
};

}  // namespace

ConfigGroups::ConfigGroups(platform::IConfigController& config) {
    config.ConfigUpdated.Add(*this, [this, &config] {
        _isFullZoomOutEnabled = config.GetConfigValue("zoom", ZoomConfigGroup()).fullzoom_enable >= 1;
    });
}

}  // namespace services
