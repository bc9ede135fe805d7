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

/// Decides whether this is a good moment to ask for a rating: after enough wins, without recent losses or
/// crashes, and not too often.
class RateUsLogicController {
public:
    RateUsLogicController(const RateUsConfig& defaults,
        core::LocalStorage& storage,
        const platform::IConfigController& remote,
        const platform::IQuellUtils& utils);

    /// Takes over the counts of an older game, if there is no record here yet. From then on this service
    /// counts itself, and later calls change nothing.
    void MigrateFromCustomRate(RateUsData counted);

    using Reasons = std::set<RateUsAnalytics::RateFailedReason>;

    /// Decides whether to ask now. A no holds until the next level ends, or until `MomentPassed`.
    void LevelEnded(bool isWon);
    bool IsTime() const { return WhyNot().empty(); }
    /// The reasons why the game doesn't ask now; empty if it is time to ask.
    Reasons WhyNot() const;
    void MomentPassed() { _decision.reset(); }
    /// The player was asked. Not planned: the device has asked by itself, not by our schedule.
    void PlayerAsked(bool isPlanned);

    int SuccessCounter() const { return _data->SuccessCounter; }

    /// The language for the game's questions, if one was chosen.
    const std::string& PreferredLanguageCode() const { return _data->PreferredLanguageCode; }
    void SetPreferredLanguageCode(const std::string& code);
    /// The number of planned questions that the player was asked.
    int ActualImpressionIndex() const { return _data->ActualImpressionIndex; }

    /// The settings for ratings, with their remote changes.
    RateUsConfig GetConfig() const;
    /// Whether a question is possible: questions are switched on, and the game is online and not rated yet.
    bool CanShowRateUs(const RateUsConfig& config) const;
    /// The player has rated the game: it never asks again.
    void SetAsRated();

private:
    void TakeOverOldValues(core::LocalStorage& storage);
    Reasons CheckConditions(const RateUsConfig& config) const;
    bool IsImpressionDue(const RateUsConfig& config) const;

    RateUsConfig _defaults;
    const platform::IConfigController& _remote;
    const platform::IQuellUtils& _utils;
    core::SavedRecord<RateUsData> _data;
    bool _isNew;  // no earlier run has saved counts of won and lost levels
    core::StoredPrefsDataProvider _oldValues;
    std::optional<Reasons> _decision;  // the latest result of `WhyNot`; none: not decided yet
};

}  // namespace services
