#pragma once

#include "core/container/Service.h"
#include "services/rateus/IRateUsUiAdapter.h"
#include "services/rateus/RateUsLogicController.h"
#include "services/rateus/RateUsTexts.h"

#include <memory>
#include <string_view>

namespace services {

/// Asks the player for a rating at a good moment. Game modes report how levels end, and call it when the win
/// screen has appeared:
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
    /// Asks for a rating if it is time, in the way that the configuration chooses. Returns whether it does.
    bool ShowRateDialog(RateUsAnalytics::Placement placement);
    /// Asks for a rating at any time, if `CanShowRateUs` allows a question. The schedule doesn't count this
    /// question.
    bool ShowRateDialogForced(RateUsAnalytics::Placement placement);

    // Each opens one certain window at once, whatever the configuration says. For a row "Rate us", which
    // should vanish when `Controller().AlreadyRated()`.
    void OpenRateWindow(RateUsAnalytics::Placement placement) { _windows->OpenRateWindow(placement); }
    void OpenFilteredRateWindow(
        RateUsAnalytics::Placement placement, RateUsNoButtonMode no = RateUsNoButtonMode::Default) {
        _windows->OpenFilteredRateWindow(placement, no);
    }
    void ClosePopup() { _windows->ClosePopup(); }  // the window of `OpenRateWindow`

    /// Sets the language of later questions for a rating. If there are no texts and fonts for it, and after
    /// `ResetPreferredLanguage`, they use the player's language. Can be called before this service has
    /// started.
    void SetPreferredLanguage(const std::string& code);
    void ResetPreferredLanguage() { SetPreferredLanguage({}); }

    // ---- For the windows that ask for a rating
    /// The texts and fonts from the server for a window that opens now; null: the game's own ones.
    std::shared_ptr<const core::FeatureContent> Content();
    void OpenNativeDialog();  // opens the device's own dialog half a second later
    /// Opens the store, where the player rates the game. Returns false if it can't be opened.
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
