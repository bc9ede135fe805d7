#include "servers/Calendar.h"

#include "engine/base/Date.h"
#include "engine/data/ValueText.h"
#include "engine/data/XmlReader.h"
#include "servers/LocalServer.h"

#include <utility>

namespace servers {

namespace {

using events::EventConditionType;

/// If one condition has a mistake, the offer gets none and is dropped: it would open for everybody.
events::GradualLaunchConfig LockOf(const CalendarRow& row) {
    events::GradualLaunchConfig lock{.Conditions = {}, .Count = row.Need};
    for (std::string_view left = row.Locked; !left.empty();) {
        std::string_view value = engine::Trim(engine::TakeUntil(';', left));
        const auto type = engine::FromName<EventConditionType>(engine::TakeUntil(' ', value));
        std::int64_t number = 0;
        if (!type || !engine::ParseWhole(engine::Trim(value), number) || number <= 0 || number > UINT32_MAX)
            return {};
        lock.Conditions[static_cast<std::uint32_t>(*type)] = static_cast<std::uint32_t>(number);
    }
    return lock;
}

/// Returns false if the text isn't exactly a date.
bool IsDay(const std::string& text) {
    constexpr std::size_t length = std::string_view("2026-12-24").size();
    return text.empty() || (text.size() == length && engine::Date::Parse(text));
}

std::string FaultOf(const CalendarRow& row, const std::filesystem::path& events) {
    if (row.Event.empty() || !std::filesystem::exists(events / row.Event / "event.xml"))
        return "no event is called '" + row.Event + "'";
    if (row.Days == 0) return "it needs its days";
    if (!row.Counts.empty() && row.Counts != "levels" && row.Counts != "points")
        return "counts is levels or points, not '" + row.Counts + "'";
    for (const std::string& date : {row.From, row.Until}) {
        if (!IsDay(date)) return "'" + date + "' is no date such as 2026-12-24";
    }
    if (!row.Until.empty() && row.Until < row.From) return "it ends before it begins";
    if ((!row.Locked.empty() || row.Need > 0) && !row.Lock.IsValid())
        return "locked is written as in locked=\"levels 20; sessions 3\" need=\"1\"";
    return {};
}

}  // namespace

void CalendarRow::Fields(engine::Visitor& visit) {
    VISIT(Event, Counts, Days, From, Until);
    VISIT(LevelsWon, Sessions, DaysSinceStart, Tutorial, Locked, Need, OnlyWhenAsked);
}

Calendar ReadCalendar(const std::filesystem::path& events) {
    constexpr const char* file = "calendar.xml";
    const auto root = engine::ParseXml(ReadFile(events / file).value_or(""), file);
    if (!root) return {.Rows = {}, .Faults = {root.Fault()}};
    Calendar calendar;
    engine::XmlFieldReader reader(file, nullptr);
    for (const engine::XmlElement& element : root->Children) {
        CalendarRow row;
        try {
            if (element.Name != "offer")
                reader.Fail(element.Line, "a calendar has no <" + element.Name + ">");
            reader.Read(element, [&](engine::Visitor& visit) { row.Fields(visit); });
            row.Lock = LockOf(row);
            if (const std::string fault = FaultOf(row, events); !fault.empty())
                reader.Fail(element.Line, fault);
        } catch (const engine::ContentError& fault) {
            calendar.Faults.emplace_back(fault.what());
            row = {};
        }
        calendar.Rows.push_back(std::move(row));
    }
    return calendar;
}

}  // namespace servers
