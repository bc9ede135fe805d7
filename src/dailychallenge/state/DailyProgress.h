#pragma once

#include "core/storage/SavedRecord.h"
#include "dailychallenge/state/DailyRecords.h"
#include "engine/base/Date.h"
#include "engine/base/Event.h"

#include <optional>

namespace dailychallenge {

struct DailyChallengeSettings;

/// How far the player is with the level of each day. A done day stays done, days to come can't be played, and
/// what is told here is stored at once.
/// Days and months are dates on the player's own clock; the time of day doesn't matter.
class DailyProgress final : public engine::Tracked {
public:
    DailyProgress(core::LocalStorage& storage, const DailyChallengeSettings& settings);

    /// The calendar begins with this month.
    engine::Date FirstMonth() const;

    /// From 0 (not begun) to 1 (done, exactly 1).
    float Of(engine::Date day) const;
    bool IsDone(engine::Date day) const { return Of(day) == 1; }
    int DoneDays(engine::Date month) const;
    /// The level of that day is being played. From now on it counts, whatever happens to the clock.
    void Begin(engine::Date day) { _begun = day.Midnight(); }
    /// Today and before, and the day in play.
    bool IsOpen(engine::Date day) const;
    /// Does nothing for a day that isn't open, for one that is done, and when it is so already.
    void Set(engine::Date day, float progress);

    /// The player has been given the month's cup.
    bool IsCupReceived(engine::Date month) const;
    void ReceiveCup(engine::Date month);
    int CupCount() const;

    bool IsTutorialSeen() const { return _data->IsTutorialShown; }
    void TutorialSeen();

    engine::Event<engine::Date> Changed;  // how far this day is

private:
    const MonthProgress* Find(engine::Date month) const;
    MonthProgress& Month(engine::Date month);

    core::LocalStorage& _storage;
    const DailyChallengeSettings& _settings;
    core::SavedRecord<DailyModuleData> _data;
    std::optional<engine::Date> _begun;
};

}  // namespace dailychallenge
