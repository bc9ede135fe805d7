#pragma once

#include "core/data/StoredPrefsDataProvider.h"
#include "core/storage/SavedRecord.h"
#include "services/rateus/RateUsAnalytics.h"
#include "services/rateus/RateUsConfig.h"
#include "services/rateus/RateUsData.h"

#include <optional>
#include <set>

namespace platform {
class IConfigController;
class IQuellUtils;
}  // namespace platform

namespace services {

enum class RateEventType {
    Success,
    Failure,
    ShowingRateUs,
    ShowingRateUsWithoutModule,  // the device asked by itself, at no time of ours
};

/// Decides when the player is in the mood for a rating: after enough wins, without recent losses or crashes,
/// and not too often.
class RateUsLogicController {
public:
    RateUsLogicController(const RateUsConfig& defaults,
        core::LocalStorage& storage,
        const platform::IConfigController& remote,
        const platform::IQuellUtils& utils);

    /// A level was won or lost, or the player was asked.
    void RegisterEvent(RateEventType event);
    /// The answer stands until it is cleared, also over further levels.
    bool NeedShowRateUs();
    void ClearCachedResponse() { _cachedResponse.reset(); }

    /// Why the last answer was no.
    const std::set<RateUsAnalytics::RateFailedReason>& LastFailedReasons() const { return _failedReasons; }
    int SuccessCounter() const { return _data->SuccessCounter; }

    /// For the game's questions, if the player has chosen one.
    const std::string& PreferredLanguageCode() const { return _data->PreferredLanguageCode; }
    /// How many planned questions the player was asked.
    int ActualImpressionIndex() const { return _data->ActualImpressionIndex; }

    /// The game's settings, changed from afar.
    RateUsConfig GetConfig() const;
    /// Whether there is anything to ask at all: online, and not rated yet.
    bool CanShowRateUs(const RateUsConfig& config) const;
    /// The player did it: no question ever again.
    void SetAsRated();

private:
    void TakeOverOldValues(core::LocalStorage& storage);
    void CheckConditions(const RateUsConfig& config);
    bool IsImpressionDue(const RateUsConfig& config) const;

    RateUsConfig _defaults;
    const platform::IConfigController& _remote;
    const platform::IQuellUtils& _utils;
    core::SavedRecord<RateUsData> _data;
    core::StoredPrefsDataProvider _oldValues;
    std::optional<bool> _cachedResponse;
    std::set<RateUsAnalytics::RateFailedReason> _failedReasons;
};

}  // namespace services
