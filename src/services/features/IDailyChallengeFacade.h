#pragma once

#include "core/container/IFeature.h"
#include "engine/base/Date.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Event.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace gameplay {
struct LevelData;
}

namespace services {

/// Where the calendar was opened from.
enum class ShowCalendarPlacement { banner, start_screen, game_screen, win_screen, awards, me };
engine::AsWritten Names(ShowCalendarPlacement);  // analytics get the names of the enum's members

/// The game's interface to the daily levels. Days are dates on the player's own clock, and a month is named
/// by any of its days. A service that needs this one, see core::Service, may ask and call it from the start.
class IDailyChallengeFacade : public core::IFeature {
public:
    /// Opens the calendar at this month, or at its latest one if it doesn't have this month. Without a month,
    /// it opens at the one that it has chosen itself. Returns false if it can't open.
    virtual bool OpenCalendar(
        ShowCalendarPlacement from, std::optional<engine::Date> month = std::nullopt) = 0;
    /// For the cups among the awards.
    bool OpenCalendar(int year, int month) {
        return OpenCalendar(ShowCalendarPlacement::awards, engine::Date::Of(year, month, 1));
    }

    // ---- The player's progress
    /// From 0 (not begun) to exactly 1 (done).
    virtual float GetProgressForDay(engine::Date day) = 0;
    virtual int GetCompletedDaysForMonth(engine::Date month) = 0;
    /// The number of months whose cup was given to the player.
    virtual int GetCompletedCupsCount() = 0;
    /// Raised with the played day and the done days of its month, each time the progress of a day changes.
    /// What others save in this event and the next one is saved together with the progress, or neither is.
    engine::Event<engine::Date, int> OnMonthProgressChanged;
    /// Raised once for each month, with its last missing day, before `OnMonthProgressChanged`.
    engine::Event<engine::Date> OnCompletedMonth;
    /// Raised when a new day has begun on the player's clock, or the clock was set back.
    engine::Event<> OnDateChanged;

    // ---- The packs with levels
    /// The level of this day. Null if it can't be read; the reason has been reported.
    virtual std::shared_ptr<gameplay::LevelData> TryGetLevel(engine::Date day) = 0;
    /// A text from the month's pack. None if the pack isn't there, empty if it has no such text.
    virtual std::optional<std::string> GetResourceString(engine::Date month, std::string_view name) = 0;
    /// Raised when the server has said which packs there are. New ones may still be on their way.
    engine::Event<> OnContentUpdated;

    /// Raised at each tap on the banner in the menu: true if the calendar opens, false if the level starts.
    engine::Event<bool> OnBannerClick;

    /// The player's level, for analytics of games that have one.
    virtual void SetUserLevel(std::string level) = 0;
};

}  // namespace services
