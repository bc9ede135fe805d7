#pragma once

#include "core/container/Service.h"
#include "services/rateus/IRateUsUiAdapter.h"
#include "services/rateus/RateUsLogicController.h"
#include "services/rateus/RateUsTexts.h"

#include <memory>
#include <string_view>

namespace services {

/// Asks the player for a rating, at a good moment. Game modes tell it how levels end, and call it when the
/// win screen stands:
///   rateUs.LevelEnded(true);
///   ...
///   rateUs.ShowRateDialog(RateUsAnalytics::Placement::core);
class RateUsController final
    : public core::Service<core::LocalStorage, platform::IConfigController, platform::IQuellUtils> {
public:
    RateUsController(const RateUsConfig& defaults, std::unique_ptr<IRateUsUiAdapter> windows)
        : _defaults(defaults), _windows(std::move(windows)) {}

    RateUsLogicController& Controller() { return *_logic; }
    void LevelEnded(bool isWon) { _logic->LevelEnded(isWon); }
    /// Asks if it is time, in the way that the configuration chooses, and tells whether it does: a moment
    /// later, once the screen stands. Who has gone on by then is asked after another level.
    bool ShowRateDialog(RateUsAnalytics::Placement placement);
    /// Asks whatever the time, unless there is nothing to ask any more. The schedule doesn't notice.
    bool ShowRateDialogForced(RateUsAnalytics::Placement placement);

    /// The questions to come are asked in it, as far as there are words and fonts for it; else, and after the
    /// reset, in the player's own. May be said before this has started.
    void SetPreferredLanguage(const std::string& code);
    void ResetPreferredLanguage() { SetPreferredLanguage({}); }

    // ---- For the windows
    /// What the server brings for one that opens now; none: the game's own words.
    std::shared_ptr<const core::FeatureContent> Content();
    void OpenNativeDialog();
    /// The player wants to rate the game where all can see it. False when the store doesn't open.
    bool OpenAppInStore();
    void OpenFeedbackWindow();
    void SendAction(RateUsAnalytics::Type type,
        RateUsAnalytics::Placement placement,
        RateUsAnalytics::PopupAction action,
        std::string_view scenario = {}) const;

private:
    void Start(core::LocalStorage& storage,
        platform::IConfigController& config,
        platform::IQuellUtils& utils) override;
    void Show(
        const RateUsConfig& config, RateUsAnalytics::Placement placement, RateUsAnalytics::Reason reason);

    RateUsConfig _defaults;
    std::unique_ptr<IRateUsUiAdapter> _windows;
    std::unique_ptr<RateUsLogicController> _logic;
    std::unique_ptr<RateUsTexts> _texts;
    RateUsAnalytics::Reason _lastReason = RateUsAnalytics::Reason::planned;
};

}  // namespace services
