// Plays the whole game by chance and without sense. The game is killed in the middle of its work and started
// again, many times. Between two starts, its makers change settings, events and packages, and a file may get
// lost. After each start the player must have the same things as before, no more and no less. Now and then a
// run must show that a level can still be won.
//   chance_test SEED [RUNS]         ends with the first fault and names the folder with its diary
//   chance_test SEED RUN RUN        plays this run once more
//   chance_test moments SEED [SCREEN]    opens each screen, while something unexpected happens
// For a month and a thousand kills:
//   seq 60 | xargs -P 8 -n 1 build/release/tests/chance_test
// This is three times as fast with a copy of the program in a folder in /dev/shm, beside links to `assets`,
// `content` and `servers`.
#include "engine/base/Format.h"
#include "engine/base/Singletons.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "servers/AllServers.h"
#include "tests/chance/Diary.h"
#include "tests/chance/Disk.h"
#include "tests/chance/Ledger.h"
#include "tests/chance/Makers.h"
#include "tests/chance/Moments.h"
#include "tests/chance/Run.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <vector>

namespace chance {

namespace {

using engine::Format;

struct Ended {
    bool IsKilled = false;
    std::string Fault;
};

constexpr const char* Self = "/proc/self/exe";

/// The folder in which a life stays that ended with a fault. It is beside this program, so that each checkout
/// has its own.
std::filesystem::path FolderOf(std::uint64_t seed) {
    return std::filesystem::read_symlink(Self).parent_path() / Format("chance.{0}", seed);
}

/// The folder of a life until its end. Another program may play the same life.
std::filesystem::path FolderUntilEnd(std::uint64_t seed) {
    return FolderOf(seed) += Format(".{0}", ::getpid());
}

/// Runs the game in a process of its own, so that the servers stay when the game is killed.
Ended RunGame(const std::string& folder, std::uint64_t seed, const std::string& servers) {
    std::string words[] = {Self, "--once", folder, std::to_string(seed), "--servers", servers};
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    pid_t game = 0;
    if (::posix_spawn(&game, Self, nullptr, nullptr, arguments.data(), environ) != 0)
        return {.Fault = "it can't be started"};
    int state = 0;
    ::waitpid(game, &state, 0);
    const int signal = WIFSIGNALED(state) ? WTERMSIG(state) : 0;
    const std::string diary = engine::Files().Read(folder + "/diary.txt").ValueOr("");
    if (const auto at = diary.find("FAULT: "); at != diary.npos)
        return {.Fault = diary.substr(at, diary.find('\n', at) - at)};
    if (signal == SIGKILL) return {.IsKilled = true};
    if (signal == SIGALRM) return {.Fault = "it hangs"};
    return {.Fault = state == 0 ? "" : "it crashed"};
}

/// Finds a request or a report that the game sends too often. Whatever servers answer and screens do, nothing
/// may be sent all the time. Empty: there is none.
std::string RepeatedTooOften(const std::vector<std::string>& sent, std::size_t from, double playedSeconds) {
    constexpr double atOnce = 60, aSecond = 0.5;  // each won level sends one more
    std::map<std::string, int> counts;
    for (std::size_t i = from; i < sent.size(); ++i) ++counts[sent[i]];
    for (const auto& [text, count] : counts) {
        if (count > atOnce + aSecond * playedSeconds)
            return Format("FAULT: {0}, {1} times in {2:0} seconds", text, count, playedSeconds);
    }
    return {};
}

/// All reports of this player's life, without their times.
std::vector<std::string> Reports(const std::filesystem::path& data) {
    constexpr std::size_t timeLength = 20;
    std::ifstream log(data / "events.log");
    std::vector<std::string> reports;
    for (std::string line; std::getline(log, line);) {
        reports.push_back(line.substr(std::min(timeLength, line.size())));
    }
    return reports;
}

/// Finds news that the makers hear anew at each start. A game that was killed may tell some twice.
std::string ToldAnew(const std::vector<std::string>& reports) {
    constexpr int most = 4;
    std::map<std::string, int> counts;
    for (const std::string& report : reports) {
        for (const char* news : {"lo_start ", "lo_finish "}) {
            if (report.starts_with(news) && ++counts[report] > most) return "FAULT: told anew: " + report;
        }
    }
    return {};
}

/// Each video for a hint that was watched to its end brings one, however late. The last one may still be on
/// its way.
std::string PaidWrongly(const std::vector<std::string>& reports, std::size_t from) {
    long videos = 0, hints = 0;
    for (std::size_t i = from; i < reports.size(); ++i) {
        hints += reports[i].starts_with("g_hint_add");
        videos += reports[i].starts_with("ad_rewarded placement=\"game_hint\" state=\"completed\"");
    }
    if (hints == videos || hints == videos - 1) return {};
    return Format("FAULT: {0} hints for {1} videos", hints, videos);
}

/// Copies a folder. Its files keep their times, because the game may need them to find the newest copy of a
/// save.
void CopyWithTimes(const std::filesystem::path& from, const std::filesystem::path& to) {
    std::filesystem::copy(from, to, std::filesystem::copy_options::recursive);
    for (const auto& file : std::filesystem::recursive_directory_iterator(from))
        std::filesystem::last_write_time(to / file.path().lexically_relative(from), file.last_write_time());
}

bool PlayLife(std::uint64_t seed, int first, int last) {
    const engine::Singletons singletons;
    const std::filesystem::path kept = FolderOf(seed), life = first == 1 ? FolderUntilEnd(seed) : kept;
    const auto folderOf = [&](int run) { return life / std::to_string(run); };
    servers::LocalServer server;
    const std::filesystem::path project = engine::Paths().Shipped.parent_path(), makers = life / "makers";
    Makers::Furnish(project, makers, first);
    servers::ServeAll(server, makers);
    server.Start();

    int kills = 0;
    for (int run = first; run <= last; ++run) {
        const std::filesystem::path folder = folderOf(run);
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        if (run > 1) CopyWithTimes(folderOf(run - 1), folder);
        std::filesystem::remove(folder / "diary.txt");
        Dice dice(~(seed * RunsInLife + static_cast<std::uint64_t>(run)));
        if (run > 1 && dice.Happens(0.3f)) Diary(folder).Note(disk::SpoilFile(folder / "data", dice));
        Makers::Furnish(project, makers, run);
        const double before = Ledger(folder / "ledger").Time().Played;
        const std::size_t asked = server.Requests().size(), told = Reports(folder / "data").size();
        Ended ended = RunGame(folder, seed * RunsInLife + static_cast<std::uint64_t>(run), server.Url());
        kills += ended.IsKilled;
        const double played = Ledger(folder / "ledger").Time().Played - before;
        if (ended.Fault.empty()) ended.Fault = RepeatedTooOften(server.Requests(), asked, played);
        const std::vector<std::string> reports = Reports(folder / "data");
        if (ended.Fault.empty()) ended.Fault = RepeatedTooOften(reports, told, played);
        if (ended.Fault.empty()) ended.Fault = ToldAnew(reports);
        if (ended.Fault.empty()) ended.Fault = PaidWrongly(reports, told);
        if (!ended.Fault.empty()) {
            if (first == 1) std::filesystem::remove_all(kept);
            std::filesystem::rename(life, kept);
            std::cout << (kept / folder.filename()).string() << ": " << ended.Fault << std::endl;
            return false;
        }
        std::filesystem::remove_all(folderOf(run - 1));
    }
    const double hours = Ledger(folderOf(last) / "ledger").Time().Played / 3600;
    std::cout << Format("seed {0}: {1} kills in {2:0.0} hours of play\n", seed, kills, hours);
    if (first == 1) std::filesystem::remove_all(life);
    return true;
}

}  // namespace

}  // namespace chance

int main(int count, char** words) {
    constexpr int usual = 25;
    const bool playsMoments = count > 1 && std::string(words[1]) == "moments";
    if (count < (playsMoments ? 3 : 2)) {
        std::cerr << "chance_test SEED [RUNS]\nchance_test moments SEED [SCREEN]\n";
        return 2;
    }
    if (playsMoments) return chance::PlayMoments(std::stoull(words[2]), count > 3 ? words[3] : "") ? 0 : 1;
    if (count == 6) return chance::PlayOnce(words[2], std::stoull(words[3]), words[5]) ? 0 : 1;
    const int first = count > 3 ? std::stoi(words[2]) : 1;
    const int last = count > 2 ? std::stoi(words[count - 1]) : usual;
    const std::uint64_t seed = std::stoull(words[1]);
    try {
        return chance::PlayLife(seed, first, last) ? 0 : 1;
    } catch (const std::exception& fault) {  // such as a full disk, which is no fault of the game
        std::cerr << "seed " << seed << " can't be played on: " << fault.what() << std::endl;
        std::filesystem::remove_all(chance::FolderUntilEnd(seed));  // other lives need the room
        return 2;
    }
}
