#pragma once

#include "engine/data/Fields.h"
#include "events/core/life/GradualLaunch.h"

#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

namespace servers {

/// A live event that the local server offers.
struct CalendarRow {
    std::string Event;   // the name of the event's folder
    std::string Counts;  // "levels" or "points": those of the whole game count in the event, not only its own
    std::uint32_t Days = 0;   // how many days the event lasts
    std::string From, Until;  // the first and last day on which it begins, as in 2026-12-24; empty: any day
    std::string After;        // conditions for the event's begin, all of them: "levels 20; sessions 3"
    std::string Locked;       // conditions that open an event which is already shown
    std::uint32_t Need = 0;   // how many of `Locked` must be met
    // `After`, and `Locked` with `Need`, as the game reads them.
    events::StartConditions::Conditions Begin;
    events::GradualLaunchConfig Lock;
    bool OnlyWhenAsked = false;  // true: it is only offered if a script asks for it

    void Fields(engine::Visitor& visit);
};

/// The calendar's rows have the numbers 1 to 99. An event's number ends with the two digits of its row.
constexpr std::uint32_t AfterLastRow = 100;

struct Calendar {
    std::vector<CalendarRow> Rows;    // a row with a mistake is empty, so that the others keep their places
    std::vector<std::string> Faults;  // mistakes in the calendar, each with file and line
};

/// Reads the calendar.xml beside the events' folders.
Calendar ReadCalendar(const std::filesystem::path& events);

}  // namespace servers
