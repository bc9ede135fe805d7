#pragma once

#include "core/storage/SavedRecord.h"
#include "dailychallenge/state/DailyRecords.h"
#include "engine/base/Date.h"
#include "engine/base/Event.h"

namespace dailychallenge {

struct DailyChallengeSettings;

/// How far the player is with the level of each day. A done day stays done, days to come can't be played, and
/// what is told here is stored at once.
/// Days and months are dates on the player's own clock; the time of day doesn't matter.
class DailyProgress final : public engine::Tracked {
public:
    DailyProgress(core::LocalStorage& storage, const DailyChallengeSettings& settings);

    static engine::Date Today();
    /// The calendar begins with this month.
    engine::Date FirstMonth() const;

    /// From 0 (not begun) to 1 (done, exactly 1).
    float Of(engine::Date day) const;
    bool IsDone(engine::Date day) const { return Of(day) == 1; }
    int DoneDays(engine::Date month) const;
    bool IsMonthDone(engine::Date month) const;
    /// Does nothing for a day to come, for one that is done, and when it is so already.
    void Set(engine::Date day, float progress);

    /// The player has been given the month's cup.
    bool IsCupReceived(engine::Date month) const;
    void ReceiveCup(engine::Date month);
    int CupCount() const;

    bool IsTutorialSeen() const { return _data->IsTutorialShown; }
    void TutorialSeen();

    engine::Event<engine::Date> Changed;    // this day, or this month's cup
    engine::Event<engine::Date> MonthDone;  // by this day. Raised before Changed

private:
    const MonthProgress* Find(engine::Date month) const;
    MonthProgress& Month(engine::Date month);

    core::SavedRecord<DailyModuleData> _data;
};

}  // namespace dailychallenge
