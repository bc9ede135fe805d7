#pragma once

#include "core/storage/SavedRecord.h"
#include "dailychallenge/state/DailyRecords.h"
#include "engine/base/Date.h"
#include "engine/base/Event.h"

#include <optional>

namespace dailychallenge {

struct DailyChallengeSettings;

/// The player's progress in the level of each day. A done day stays done, and later days can't be played.
/// Each change is saved at once. Days and months are dates on the player's own clock; the time of day doesn't
/// matter.
class DailyProgress final : public engine::Tracked {
public:
    DailyProgress(core::LocalStorage& storage, const DailyChallengeSettings& settings);

    /// The first month of the calendar.
    engine::Date FirstMonth() const;

    /// The progress of this day, from 0 (not begun) to exactly 1 (done).
    float Of(engine::Date day) const;
    bool IsDone(engine::Date day) const { return Of(day) == 1; }
    int DoneDays(engine::Date month) const;
    /// The player has started this day's level. It counts for this day, even if the clock is changed.
    void Begin(engine::Date day) { _begun = day.Midnight(); }
    /// Whether the day can be played: today, earlier days, and the day that is being played.
    bool IsOpen(engine::Date day) const;
    /// Saves the progress of this day. Ignored if the day isn't open or is already done.
    void Set(engine::Date day, float progress);

    /// Whether the month's cup was given to the player.
    bool IsCupReceived(engine::Date month) const;
    void ReceiveCup(engine::Date month);
    int CupCount() const;

    bool IsTutorialSeen() const { return _data->IsTutorialShown; }
    void TutorialSeen();

    engine::Event<engine::Date> Changed;  // the day whose progress has changed
    /// Raised once for each month, with its last missing day, before `Changed`.
    engine::Event<engine::Date> MonthCompleted;

private:
    const MonthProgress* Find(engine::Date month) const;
    MonthProgress& Month(engine::Date month);

    core::LocalStorage& _storage;
    const DailyChallengeSettings& _settings;
    core::SavedRecord<DailyModuleData> _data;
    std::optional<engine::Date> _begun;
};

}  // namespace dailychallenge
