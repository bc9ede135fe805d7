#include "tools/month/Books.h"

#include "core/container/ProjectContext.h"
#include "dailychallenge/DailyChallengeFacade.h"
#include "dailychallenge/state/DailyProgress.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/UserProfileManager.h"
#include "tournaments/TournamentsFacade.h"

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

/// `mode="main"` in a line of the log.
std::string ValueIn(const std::string& line, const std::string& name) {
    const std::size_t at = line.find(" " + name + "=\"");
    if (at == line.npos) return "";
    const std::size_t from = at + name.size() + 3;
    return line.substr(from, line.find('"', from) - from);
}

}  // namespace

std::vector<std::string> CompareWithGame(const Diary& diary) {
    Comparison books;
    const auto& profile = *ProjectContext::GetInstance<gameplay::GameProfileManager>();
    std::uint32_t wins = 0;
    for (const auto& [mode, name] : Names(gameplay::GameMode())) {
        const auto seen = diary.Wins.find(mode);
        const std::uint32_t count = seen == diary.Wins.end() ? 0 : seen->second;
        books.Same("won levels of " + std::string(name), profile.GetLevelsCompleted(mode), count);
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
    return books.Faults;
}

std::vector<std::string> CompareWithLog(const Diary& diary, const engine::Path& log) {
    Comparison books;
    std::istringstream lines(engine::Files().Read(log).ValueOr(""));
    std::string inPlay;
    std::uint32_t finished = 0, wins = 0;
    for (std::string line; std::getline(lines, line);) {
        const std::string level = ValueIn(line, "mode") + " " + ValueIn(line, "content_id");
        if (line.find(" g_game_start") != line.npos || line.find(" g_game_continue") != line.npos) {
            inPlay = level;
        } else if (line.find(" g_game_finish") != line.npos) {
            ++finished;
            if (inPlay != level) books.Faults.push_back("finished, but never begun: " + line);
            inPlay.clear();
        }
    }
    for (const auto& [mode, count] : diary.Wins) wins += count;
    books.Same("finished levels in the log", finished, wins);
    return books.Faults;
}

}  // namespace tools
