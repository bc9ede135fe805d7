#pragma once

#include "core/container/VInitializeBase.h"
#include "services/rateus/RateUsLogicController.h"

#include <memory>

namespace services {

/// Asks the player for a rating, at a good moment. Game modes tell it how levels end, and call it when the
/// win screen stands:
///   rateUs.Controller().RegisterEvent(RateEventType::Success);
///   rateUs.Controller().NeedShowRateUs();
///   ...
///   rateUs.ShowRateDialog(RateUsAnalytics::Placement::core);
class RateUsController final : public core::VInitializeBase {
public:
    using Dependencies =
        core::DependsOn<platform::IConfigController, platform::IQuellUtils, core::LocalStorage>;

    explicit RateUsController(const RateUsConfig& defaults) : _defaults(defaults) {}

    RateUsLogicController& Controller() { return *_logic; }
    /// Opens the device's own dialog if it is time, and tells whether it did.
    bool ShowRateDialog(RateUsAnalytics::Placement placement);

private:
    void OnInitialize() override;

    RateUsConfig _defaults;
    platform::IQuellUtils* _utils = nullptr;  // the project context owns it
    std::unique_ptr<RateUsLogicController> _logic;
};

}  // namespace services
