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
    std::string Event;        // a folder's name
    std::string Counts;       // what counts in it, if not its own levels
    std::uint32_t Days = 0;   // so long it lasts
    std::string From, Until;  // its first and last day, as in 2026-12-24; always without them
    std::uint32_t LevelsWon = 0, Sessions = 0, DaysSinceStart = 0, Tutorial = 0;  // until then it waits
    std::string Locked;                                                           // "levels 20; sessions 3"
    std::uint32_t Need = 0;
    events::GradualLaunchConfig Lock;  // what the last two say
    bool OnlyWhenAsked = false;        // by a script

    void Fields(engine::Visitor& visit);
};

struct Calendar {
    std::vector<CalendarRow> Rows;    // a faulty one is empty: the places of the others count
    std::vector<std::string> Faults;  // with file and line
};

/// The calendar.xml beside the events' folders.
Calendar ReadCalendar(const std::filesystem::path& events);

}  // namespace servers
