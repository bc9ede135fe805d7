#include "tools/levels/Year.h"

#include "engine/base/DidYouMean.h"
#include "engine/base/Format.h"

#include <algorithm>
#include <array>
#include <map>
#include <sstream>
#include <string_view>

namespace tools {

namespace {

constexpr std::array<std::string_view, 7> Weekdays{
    "monday", "tuesday", "wednesday", "thursday", "friday", "saturday", "sunday"};
constexpr std::array<std::string_view, 12> Months{"january",
    "february",
    "march",
    "april",
    "may",
    "june",
    "july",
    "august",
    "september",
    "october",
    "november",
    "december"};
constexpr std::array Symmetries{Symmetry::Free,
    Symmetry::Mirrored,
    Symmetry::Turned,
    Symmetry::Free,
    Symmetry::Mirrored};  // the symmetry for each week of a month; the fifth week has at most three days
constexpr int Weeks = std::ssize(Symmetries);

struct WeekdayRow {
    std::string Difficulty, Size;
    std::string What;  // what follows the size in a field's name: ":outline", ":picture" or nothing
    std::string About;
};

struct MonthRow {
    std::string Outline;
    // With four styles, two neighbouring days never have the same style, in any year.
    std::array<std::string, 4> Styles;
    std::array<std::string, Weeks> Pictures;
};

/// The plan for the calendar's levels, as its text gives it.
class Year {
public:
    /// Reads a row of the plan. Returns what is wrong with it, or an empty text.
    std::string Take(const std::string& row);
    /// A weekday or month for which the plan has no row; empty: all have theirs.
    std::string_view Missing() const;

    /// The plan as one row for each level, without rows for weekdays and months.
    std::vector<std::string> Rows() const;

private:
    std::string Compose(int level, const MonthRow& month, int week, std::size_t day) const;

    std::map<std::string_view, WeekdayRow> _weekdays;
    std::map<std::string_view, MonthRow> _months;
    std::map<int, std::string> _own;  // the plan's rows for single levels
    std::map<int, int> _seeds;
};

std::string Year::Take(const std::string& row) {
    std::istringstream words(row);
    std::string name;
    words >> name;
    if (_weekdays.contains(name) || _months.contains(name)) return "an earlier row is for " + name + ", too";
    if (const auto weekday = std::ranges::find(Weekdays, name); weekday != Weekdays.end()) {
        WeekdayRow& day = _weekdays[*weekday];
        words >> day.Difficulty >> day.Size;
        const std::size_t colon = std::min(day.Size.find(':'), day.Size.size());
        day.What = day.Size.substr(colon);
        day.Size.resize(colon);
        const bool isRead = !words.fail();
        std::getline(words, day.About);
        return isRead ? "" : "expected a difficulty and a field";
    }
    if (const auto month = std::ranges::find(Months, name); month != Months.end()) {
        MonthRow& look = _months[*month];
        words >> look.Outline;
        for (std::string& style : look.Styles) words >> style;
        for (std::string& picture : look.Pictures) words >> picture;
        return words.fail() ? "expected an outline, four styles and five pictures" : "";
    }
    std::istringstream numbered(row);
    int level = 0, seed = 0;
    if (!(numbered >> level >> name)) {
        std::vector<std::string> known(Weekdays.begin(), Weekdays.end());
        known.insert(known.end(), Months.begin(), Months.end());
        return "'" + name + "' is no weekday, month or level" + engine::DidYouMean(name, known);
    }
    const std::string twice = "an earlier row is for " + std::to_string(level) + ", too";
    if (name != "seed") return _own.emplace(level, row).second ? "" : twice;
    if (!(numbered >> seed)) return "expected a number after seed";
    return _seeds.emplace(level, seed).second ? "" : twice;
}

std::string_view Year::Missing() const {
    const auto lacks = [](const auto& rows) {
        return [&rows](std::string_view name) { return !rows.contains(name); };
    };
    if (const auto day = std::ranges::find_if(Weekdays, lacks(_weekdays)); day != Weekdays.end()) return *day;
    const auto month = std::ranges::find_if(Months, lacks(_months));
    return month == Months.end() ? "" : *month;
}

std::string Year::Compose(int level, const MonthRow& month, int week, std::size_t day) const {
    const WeekdayRow& weekday = _weekdays.at(Weekdays[day]);
    const std::string field = weekday.What == ":picture"   ? ":" + month.Pictures[week]
                              : weekday.What == ":outline" ? ":" + month.Outline
                                                           : weekday.What;
    const auto seed = _seeds.find(level);
    return engine::Format("{0} {1} {2}{3} {4} free {5} {6}",
        level,
        weekday.Difficulty,
        weekday.Size,
        field,
        month.Styles[(day + week) % month.Styles.size()],
        seed == _seeds.end() ? week + 1 : seed->second,  // the seed decides how the style's grain is turned
        weekday.About);
}

std::vector<std::string> Year::Rows() const {
    std::map<int, std::string> rows = _own;
    for (std::size_t month = 0; month < Months.size(); ++month) {
        for (int week = 0; week < Weeks; ++week) {
            for (std::size_t day = 0; day < Weekdays.size(); ++day) {
                const int level = static_cast<int>(1000 * (month + 1) + 100 * (week + 1) + day + 1);
                rows.try_emplace(level, Compose(level, _months.at(Months[month]), week, day));
            }
        }
    }
    std::vector<std::string> all;
    for (auto& [level, row] : rows) all.push_back(std::move(row));
    return all;
}

}  // namespace

engine::Result<std::vector<Recipe>> ReadYear(const std::string& text, const std::vector<NamedShape>& shapes) {
    Year year;
    std::istringstream lines(text);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        if (line.empty() || line[0] == '#') continue;
        if (const std::string fault = year.Take(line); !fault.empty())
            return engine::Fail(engine::Format("line {0}: {1}", number, fault));
    }
    if (const std::string_view missing = year.Missing(); !missing.empty())
        return engine::Fail(std::string(missing) + " has no row");

    std::vector<Recipe> plan;
    for (const std::string& row : year.Rows()) {
        auto recipe = ReadRecipe(row, shapes);
        if (!recipe) return engine::Fail(recipe.Fault());
        const int week = recipe->Level / 100 % 10;  // 0: the level is for a date, such as the first of April
        const bool isSymmetric =
            week > 0 && !recipe->Dots.HasCore() && recipe->Dots.Allows(Symmetries[week - 1]);
        if (isSymmetric) recipe->Repeat = Symmetries[week - 1];
        plan.push_back(std::move(*recipe));
    }
    return plan;
}

std::string WeekdayOf(int level) {
    const auto isDate = level % 1000 < 100;
    return isDate ? "a date" : std::string(Weekdays.at(level % 10 - 1));
}

}  // namespace tools
