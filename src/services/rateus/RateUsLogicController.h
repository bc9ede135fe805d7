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

    /// Takes over the counts of an older version of the game, if there is no record here yet. From then on
    /// this service counts itself, and later calls change nothing.
    void MigrateFromCustomRate(RateUsData counted);

    using Reasons = std::set<RateUsAnalytics::RateFailedReason>;

    /// Counts the level, and decides whether to ask for a rating now. If not, the game doesn't ask before the
    /// next level ends or `MomentPassed` is called.
    void LevelEnded(bool isWon);
    bool IsTime() const { return WhyNot().empty(); }
    /// The reasons why the game doesn't ask now; empty if it is time to ask.
    Reasons WhyNot() const;
    void MomentPassed() { _decision.reset(); }
    /// Call this when the player was asked for a rating. `isPlanned`: our schedule chose the time. Otherwise
    /// the device reports that its own dialog was shown.
    void PlayerAsked(bool isPlanned);

    int SuccessCounter() const { return _data->SuccessCounter; }
    int LastShowSuccess() const { return _data->LastShowSuccess; }  // wins until the last planned question
    bool AlreadyRated() const { return _data->IsAlreadyRated; }

    /// The language for the game's questions, if one was chosen.
    const std::string& PreferredLanguageCode() const { return _data->PreferredLanguageCode; }
    void SetPreferredLanguageCode(const std::string& code);
    /// The number of planned questions that the player was asked.
    int ActualImpressionIndex() const { return _data->ActualImpressionIndex; }

    /// The settings for ratings, with their remote changes.
    RateUsConfig GetConfig() const;
    /// Whether a question is possible: questions are switched on, and the game is online and not rated yet.
    bool CanShowRateUs(const RateUsConfig& config) const;
    /// Call this when the player has rated the game. It then never asks again.
    void SetAsRated();

private:
    void TakeOverOldValues(core::LocalStorage& storage);
    Reasons CheckConditions(const RateUsConfig& config) const;
    bool IsImpressionDue(const RateUsConfig& config) const;

    RateUsConfig _defaults;
    const platform::IConfigController& _remote;
    const platform::IQuellUtils& _utils;
    core::SavedRecord<RateUsData> _data;
    bool _isNew;  // before this start, no counts of won and lost levels were saved
    core::StoredPrefsDataProvider _oldValues;
    std::optional<Reasons> _decision;  // the latest result of `WhyNot`; none: not decided yet
};

}  // namespace services
