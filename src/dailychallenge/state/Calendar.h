#pragma once

#include "engine/base/Date.h"
#include "engine/base/Event.h"
#include "engine/run/Routine.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace dailychallenge {

class DailyPacks;
class DailyProgress;

/// One day of the calendar, for its cell.
struct DayState {
    engine::Date Day;             // at midnight
    float Progress = 0;           // 1: done
    bool IsOpen = false;          // can be played: today and before
    bool IsStarOnItsWay = false;  // just won, but drawn as not done until the star has landed

    bool IsDone() const { return IsOpen && Progress == 1 && !IsStarOnItsWay; }
};

/// The cup above a month's days.
struct CupState {
    std::uint32_t AwardId = 0;  // the cup's number among the awards; 0: not known yet
    int Stars = 0;              // done days, even if the star hasn't landed yet
    int Needed = 0;             // days of the month
    bool IsReceived = false;    // the player has seen the window that gives the cup

    bool IsWon() const { return Stars == Needed; }
};

/// One month of the calendar, for its page.
struct MonthState {
    engine::Date Month;          // the first day of the month
    int EmptyCells = 0;          // empty cells before day 1 in the first row, 0 to 6
    std::vector<DayState> Days;  // day 1 first
    CupState Cup;
    /// The day that is chosen when the page opens: the one whose star is on its way, else the latest one that
    /// isn't done, else the latest one. None: no day can be played.
    std::optional<engine::Date> DayToOffer;
};

/// All months that the calendar shows, from the first one to the present one. They change with the player's
/// progress, the date, the language and the packs.
///
///   for (const MonthState& month : calendar.Months()) …
///   calendar.Changed.Add(*this, &CalendarWindow::Rebuild);
class Calendar final : public engine::Tracked {
public:
    Calendar(DailyProgress& progress, DailyPacks& packs);

    /// The months of the calendar, the oldest first. There is at least one. Valid until `Changed` is raised.
    const std::vector<MonthState>& Months() const { return _months; }
    /// The index of the month that the calendar opens with.
    int OpeningMonth() const { return PlaceOf(_opening); }
    /// Indices of full months whose cup wasn't given yet, the oldest first.
    std::vector<int> CupsToGive() const;
    /// The player sees this month's cup now, so it won't be given again.
    void CupGiven(engine::Date month);
    /// The weekday with which the rows of the calendar begin; 0 is Sunday.
    static int FirstWeekDay();

    /// The calendar will open with this month, or with its latest month if it doesn't have this one. If it is
    /// open, it turns there at once.
    void Choose(engine::Date month);
    /// The player has turned to this month. The calendar opens with it again, unless another one is chosen.
    void TurnedTo(int place) { _opening = _months[place].Month; }
    /// Opens the calendar with the latest month that has a day to play.
    void ChooseOpenMonth();

    /// The day that was just won, until its star has landed.
    std::optional<engine::Date> StarOnItsWay() const { return _starOnItsWay; }
    void StarHasLanded();

    engine::Event<> Changed;      // the months have changed, or the one that opens first
    engine::Event<> DateChanged;  // a new day has begun, or the clock was set back

private:
    void Rebuild();
    MonthState Build(engine::Date month) const;
    int PlaceOf(engine::Date month) const;
    void OnProgress(engine::Date day);
    engine::Routine WatchDate();
    void CheckDate();

    DailyProgress& _progress;
    DailyPacks& _packs;
    std::vector<MonthState> _months;
    engine::Date _today;
    engine::Date _opening;  // any day of the month that opens first
    std::optional<engine::Date> _starOnItsWay;
};

}  // namespace dailychallenge
