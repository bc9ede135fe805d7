#include "tools/month/Books.h"

#include "awards/state/AwardsManager.h"
#include "core/container/ProjectContext.h"
#include "dailychallenge/DailyChallengeFacade.h"
#include "dailychallenge/state/DailyProgress.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/UserProfileManager.h"
#include "tournaments/TournamentsFacade.h"

#include <algorithm>
#include <set>
#include <sstream>

namespace tools {

namespace {

using core::ProjectContext;

class Comparison {
public:
    std::vector<std::string> Faults;

    template <class A, class B>
    void Same(const std::string& what, A game, B diary) {
        if (static_cast<std::int64_t>(game) == static_cast<std::int64_t>(diary)) return;
        Faults.push_back(engine::Format("{0}: the game has {1}, the player saw {2}", what, game, diary));
    }
};

/// The names of events in the log that begin and end something, such as a level. Each end needs its own
/// beginning.
struct Course {
    std::vector<std::string_view> Begins;
    std::string_view Ends;
    // The parameters of events in the log that tell, for example, two levels apart.
    std::vector<std::string_view> Names;
};
const std::vector<Course>& Courses() {
    static const std::vector<Course> courses{
        {{"g_game_start", "g_game_continue"}, "g_game_finish", {"mode", "content_id"}},
        {{"lo_start"}, "lo_finish", {"uid"}},
        {{"tournaments_new"}, "tournaments_finish", {"id"}}};
    return courses;
}

/// A value in a line of the log, such as 7 for `uid` in `mode="main" uid=7`.
std::string ValueIn(const std::string& line, std::string_view name) {
    const std::size_t at = line.find(" " + std::string(name) + "=");
    if (at == line.npos) return "";
    const std::size_t from = at + name.size() + 2;
    return line.substr(from, line.find(' ', from) - from);
}

/// Compares the events in the log with each other, with the levels that were won, and with the player's
/// awards.
void CompareLog(const Diary& diary, const engine::Path& log, Comparison& books) {
    std::istringstream lines(engine::Files().Read(log).ValueOr(""));
    std::set<std::string> underWay, awards;
    std::uint32_t levels = 0, medals = 0, wins = 0;
    for (std::string date, time, event, line; lines >> date >> time >> event && std::getline(lines, line);) {
        for (const Course& course : Courses()) {
            std::string which(course.Ends);
            for (const std::string_view name : course.Names) which += " " + ValueIn(line, name);
            if (std::ranges::find(course.Begins, event) != course.Begins.end()) underWay.insert(which);
            if (event == course.Ends && underWay.erase(which) == 0)
                books.Faults.push_back("ended, but never begun: " + which);
        }
        levels += event == "g_game_finish";
        medals += event == "tournaments_finish" && ValueIn(line, "award_sum") != "\"\"";
        const std::string gift = ValueIn(line, "message");
        if (event == "lo_reward_claim" && gift.starts_with("\"award")) awards.insert(gift);
    }
    for (const auto& [mode, count] : diary.Wins) wins += count;
    books.Same("finished levels in the log", levels, wins);
    const auto& shelf = ProjectContext::GetInstance<awards::AwardsManager>()->Data().EventModels;
    books.Same("awards", shelf.size(), awards.size() + medals);
}

}  // namespace

std::vector<std::string> CompareBooks(const Diary& diary, const engine::Path& log) {
    Comparison books;
    const auto& profile = *ProjectContext::GetInstance<gameplay::GameProfileManager>();
    std::uint32_t wins = 0;
    for (const gameplay::ModeFacts& mode : Names(gameplay::GameMode())) {
        const auto seen = diary.Wins.find(mode);
        const std::uint32_t count = seen == diary.Wins.end() ? 0 : seen->second;
        books.Same("won levels of " + std::string(mode.Name), profile.GetLevelsCompleted(mode), count);
        wins += count;
    }
    books.Same("won levels", profile.TotalLevelsCompleted(), wins);
    constexpr int hintsAtFirst = 2;
    books.Same("hints", profile.HintsCount(), hintsAtFirst + diary.HintsGiven - diary.HintsUsed);

    const auto& settings = *ProjectContext::GetInstance<gameplay::UserProfileManager>();
    const std::pair<const char*, bool> switches[] = {
        {"sound", settings.IsSound()}, {"music", settings.IsMusic()}, {"vibration", settings.IsVibration()}};
    for (const auto& [name, isOn] : switches) {
        const auto set = diary.Switches.find(name);
        books.Same(name, isOn, set == diary.Switches.end() || set->second);
    }

    auto& daily = *ProjectContext::GetInstance<dailychallenge::DailyChallengeFacade>();
    for (const auto& [month, stars] : diary.Stars) {
        books.Same("stars of month " + std::to_string(month),
            daily.Progress().DoneDays(engine::Date::Of(month / 100, month % 100, 1)),
            stars);
    }

    const auto standings = ProjectContext::GetInstance<tournaments::TournamentsFacade>()->Standings();
    const auto points = diary.Points.find(standings.Id);
    if (points != diary.Points.end() && !standings.Boards.empty() && standings.Boards.front().Player()) {
        books.Same("points in the tournament",
            standings.Boards.front().Player()->Points + standings.PointsOnTheirWay,
            points->second);
    }
    CompareLog(diary, log, books);
    return books.Faults;
}

}  // namespace tools
