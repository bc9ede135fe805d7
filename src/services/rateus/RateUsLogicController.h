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

/// Decides when the player is in the mood for a rating: after enough wins, without recent losses or crashes,
/// and not too often.
class RateUsLogicController {
public:
    RateUsLogicController(const RateUsConfig& defaults,
        core::LocalStorage& storage,
        const platform::IConfigController& remote,
        const platform::IQuellUtils& utils);

    /// Goes on where the game's own counters stood, before there is any record here. From then on it counts
    /// by itself, however often it is told.
    void MigrateFromCustomRate(RateUsData counted);

    using Reasons = std::set<RateUsAnalytics::RateFailedReason>;

    /// It decides whether this is the time to ask. A no stands until the next level ends, or the player could
    /// have been asked: see `MomentPassed`.
    void LevelEnded(bool isWon);
    bool IsTime() const { return WhyNot().empty(); }
    /// Empty when it is time.
    Reasons WhyNot() const;
    void MomentPassed() { _decision.reset(); }
    /// Not planned: the device asked by itself, at no time of ours.
    void PlayerAsked(bool isPlanned);

    int SuccessCounter() const { return _data->SuccessCounter; }

    /// For the game's questions, if one was chosen.
    const std::string& PreferredLanguageCode() const { return _data->PreferredLanguageCode; }
    void SetPreferredLanguageCode(const std::string& code);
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
    Reasons CheckConditions(const RateUsConfig& config) const;
    bool IsImpressionDue(const RateUsConfig& config) const;

    RateUsConfig _defaults;
    const platform::IConfigController& _remote;
    const platform::IQuellUtils& _utils;
    core::SavedRecord<RateUsData> _data;
    bool _isNew;  // no run before this one has counted
    core::StoredPrefsDataProvider _oldValues;
    std::optional<Reasons> _decision;  // why not
};

}  // namespace services
