#include "servers/Calendar.h"

#include "engine/base/Date.h"
#include "engine/base/DidYouMean.h"
#include "engine/base/Format.h"
#include "engine/data/ValueText.h"
#include "engine/data/XmlReader.h"
#include "servers/LocalServer.h"

#include <algorithm>
#include <utility>

namespace servers {

namespace {

using events::EventConditionType;

/// Reads conditions such as "levels 20; sessions 3". One wrong condition makes all of them invalid: otherwise
/// the event would come to everybody.
engine::Result<events::StartConditions::Conditions> ReadConditions(std::string_view left) {
    events::StartConditions::Conditions conditions;
    while (!left.empty()) {
        std::string_view value = engine::Trim(engine::TakeUntil(';', left));
        const std::string name(engine::TakeUntil(' ', value));
        const auto type = engine::FromName<EventConditionType>(name);
        if (!type) {
            std::vector<std::string> known;
            for (const auto& each : engine::NamesOf<EventConditionType>()) known.emplace_back(each.Name);
            return engine::Fail("no condition is called '" + name + "'" + engine::DidYouMean(name, known));
        }
        std::uint32_t& number = conditions[static_cast<std::uint32_t>(*type)];
        if (!engine::ParseWhole(engine::Trim(value), number) || number == 0)
            return engine::Fail("'" + name + R"(' needs a number, as in "levels 20; sessions 3")");
    }
    return conditions;
}

/// Whether the text is a date such as 2026-12-24, or empty.
bool IsDay(const std::string& text) {
    constexpr std::size_t length = std::string_view("2026-12-24").size();
    return text.empty() || (text.size() == length && engine::Date::Parse(text));
}

/// The kind of the event in this folder, such as "map". Empty: there is no such event.
std::string KindOf(const std::filesystem::path& event) {
    const auto root = engine::ParseXml(ReadFile(event / "event.xml").value_or(""), "event.xml");
    const std::string* kind = root ? root->Attribute("kind") : nullptr;
    return kind ? *kind : "";
}

std::vector<std::string> EventsIn(const std::filesystem::path& folder) {
    std::vector<std::string> events;
    std::error_code none;
    for (const auto& event : std::filesystem::directory_iterator(folder, none)) {
        if (std::filesystem::exists(event.path() / "event.xml")) events.push_back(event.path().filename());
    }
    return events;
}

std::string FaultOf(const CalendarRow& row, const std::filesystem::path& events) {
    const auto known = EventsIn(events);
    if (std::ranges::find(known, row.Event) == known.end())
        return "no event is called '" + row.Event + "'" + engine::DidYouMean(row.Event, known);
    if (row.Days == 0 || row.Days > 365) return R"(an event lasts 1 to 365 days, as in days="7")";
    if (!row.Counts.empty() && row.Counts != "levels" && row.Counts != "points")
        return "counts is levels or points, not '" + row.Counts + "'";
    if (const std::string kind = KindOf(events / row.Event); !row.Counts.empty() && kind != "preparation")
        return "only a preparation has counts, and " + row.Event + " is a " + kind;
    for (const std::string& date : {row.From, row.Until}) {
        if (!IsDay(date)) return "'" + date + "' is no date such as 2026-12-24";
    }
    if (!row.Until.empty() && row.Until < row.From) return "it ends before it begins";
    return {};
}

}  // namespace

void CalendarRow::Fields(engine::Visitor& visit) {
    VISIT(Event, Counts, Days, From, Until, After, Locked, Need, OnlyWhenAsked);
}

Calendar ReadCalendar(const std::filesystem::path& events) {
    constexpr const char* file = "calendar.xml";
    const auto root = engine::ParseXml(ReadFile(events / file).value_or(""), file);
    if (!root) return {.Rows = {}, .Faults = {root.Fault()}};
    Calendar calendar;
    engine::XmlFieldReader reader(file, nullptr);
    for (const engine::XmlElement& element : root->Children) {
        if (calendar.Rows.size() + 1 == AfterLastRow) {
            calendar.Faults.push_back(engine::Format(
                "{0}:{1}: this and all later rows are too many: there is room for 99", file, element.Line));
            break;
        }
        CalendarRow row;
        try {
            if (element.Name != "offer")
                reader.Fail(element.Line, "a calendar has no <" + element.Name + ">");
            reader.Read(element, [&](engine::Visitor& visit) { row.Fields(visit); });
            if (const std::string fault = FaultOf(row, events); !fault.empty())
                reader.Fail(element.Line, fault);
            const auto conditions = [&](const std::string& text) {
                auto read = ReadConditions(text);
                if (!read) reader.Fail(element.Line, read.Fault());
                return *std::move(read);
            };
            row.Begin = conditions(row.After);
            row.Lock = {.Conditions = conditions(row.Locked), .Count = row.Need};
            if (row.Need > row.Lock.Conditions.size())
                reader.Fail(element.Line,
                    engine::Format(
                        "need=\"{0}\", but locked has only {1}", row.Need, row.Lock.Conditions.size()));
        } catch (const engine::ContentError& fault) {
            calendar.Faults.emplace_back(fault.what());
            row = {};
        }
        calendar.Rows.push_back(std::move(row));
    }
    return calendar;
}

}  // namespace servers
