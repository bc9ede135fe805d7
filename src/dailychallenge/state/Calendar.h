#pragma once

#include "engine/base/Date.h"
#include "engine/base/Event.h"
#include "engine/run/Routine.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace awards {
class AwardsManager;
}

namespace dailychallenge {

class DailyPacks;
class DailyProgress;

/// One day, as its cell draws it.
struct DayState {
    engine::Date Day;     // at midnight
    float Progress = 0;   // 1: done
    bool IsOpen = false;  // can be played: today and before
    bool IsToday = false;
    bool IsStarOnItsWay = false;  // just won: drawn as not done until the star has landed

    bool IsDone() const { return Progress == 1 && !IsStarOnItsWay; }
};

/// The month's cup, as it stands above the days.
struct CupState {
    std::uint32_t AwardId = 0;    // for its picture; 0: not known yet
    int Stars = 0;                // done days, also those whose star is still on its way
    int Needed = 0;               // days of the month
    bool IsReceived = false;      // the player has been shown how it was won
    bool IsWonElsewhere = false;  // on another device: nobody knows on which days

    bool IsWon() const { return Stars == Needed; }
    /// It isn't one to come any more.
    bool IsTheirs() const { return IsWonElsewhere || (IsWon() && IsReceived); }
};

/// One month, as its page draws it.
struct MonthState {
    engine::Date Month;          // its first day
    int EmptyCells = 0;          // before day 1 in the first row, 0 to 6
    std::vector<DayState> Days;  // day 1 first
    CupState Cup;
    /// The day that is chosen when the page comes up: the latest one that is still to be played, or the
    /// latest done one when none is left. None: a month without such a day.
    std::optional<engine::Date> DayToOffer;

    DayState* Find(engine::Date day);
};

/// What the calendar shows: all months from the first one to today's. It follows progress, the date, the
/// language and the month's cups by itself.
///
///   for (const MonthState& month : calendar.Months()) …
///   calendar.Changed.Add(*this, &CalendarWindow::Rebuild);
class Calendar final : public engine::Tracked {
public:
    Calendar(DailyProgress& progress, DailyPacks& packs);

    /// Oldest first; never empty. Valid until the next Changed.
    const std::vector<MonthState>& Months() const { return _months; }
    /// The place among them of the month that is shown first.
    int OpeningMonth() const { return PlaceOf(_opening); }
    /// Places of months that are done and whose cup the player hasn't been given yet, oldest first.
    std::vector<int> CupsToGive() const;
    /// The player is being shown that month's cup. It isn't given a second time. The log hears of it.
    void CupGiven(engine::Date month);
    /// 0 is Sunday. Rows of the calendar begin with it.
    static int FirstWeekDay();

    bool Has(engine::Date month) const;
    /// It opens on this month; on the latest one when the calendar hasn't got it.
    void Choose(engine::Date month);
    /// The player has turned to this one. It is there the next time, unless something better comes up.
    void TurnedTo(int place) { _opening = _months[place].Month; }
    /// It opens on the latest month that has a day to play.
    void ChooseOpenMonth();

    /// The day that was won last and whose star hasn't landed yet.
    std::optional<engine::Date> StarOnItsWay() const { return _starOnItsWay; }
    void StarHasLanded();

    engine::Event<> Changed;      // the months, or the one that is shown first
    engine::Event<> DateChanged;  // another day has begun, once for each, also when the clock was set back

private:
    void Rebuild();
    MonthState Build(engine::Date month) const;
    int PlaceOf(engine::Date month) const;
    void OnProgress(engine::Date day);
    engine::Routine WatchDate();
    void CheckDate();

    DailyProgress& _progress;
    DailyPacks& _packs;
    engine::Ref<awards::AwardsManager> _awards;  // none: a game without awards
    std::vector<MonthState> _months;
    engine::Date _today;
    engine::Date _opening;  // any day of the month that is shown first
    std::optional<engine::Date> _starOnItsWay;
};

}  // namespace dailychallenge
