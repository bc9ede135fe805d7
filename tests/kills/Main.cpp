// Plays the real game and ends it by force, again and again: right after the last move of a level, and now
// and then while it starts. Each time the player must find the game as it was, and no win lost or counted
// twice.
//   kill_test GAME SLOW_DISK_LIBRARY KILLS
#include "core/data/ApplicationUtils.h"
#include "core/serializer/Bytes.h"
#include "core/storage/SavedBytes.h"
#include "core/storage/SavedRecord.h"
#include "engine/base/Format.h"
#include "engine/base/Singletons.h"
#include "engine/data/Paths.h"
#include "engine/run/Tasks.h"
#include "gameplay/records/GameSaveData.h"
#include "gameplay/records/ProfileRecords.h"
#include "tests/TempFolder.h"

#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <iostream>
#include <map>
#include <random>
#include <regex>

namespace {

using Ids = std::vector<std::int32_t>;

struct Game {
    std::string Program;
    std::string SlowDisk;
    std::string Data;
    const char* Room = nullptr;  // the largest file that the disk takes, in bytes

    /// Plays a script. Returns true if the game was killed: by the script, or after `killAfter` seconds.
    bool Run(const std::string& script, double killAfter = -1) const {
        const std::string file = Data + ".txt";
        if (!engine::Files().Write(file, script)) return false;
        const pid_t game = ::fork();
        if (game == 0) {
            // The library is named by its open file, because LD_PRELOAD is split at spaces, and paths may
            // have some.
            const int disk = ::open(SlowDisk.c_str(), O_RDONLY);
            ::setenv("LD_PRELOAD", engine::Format("/proc/self/fd/{0}", disk).c_str(), 1);
            if (Room) ::setenv("DISK_ROOM", Room, 1);
            ::execl(Program.c_str(),
                Program.c_str(),
                "--headless",
                "--offline",
                "--data",
                Data.c_str(),
                "--script",
                file.c_str(),
                nullptr);
            ::_exit(127);
        }
        if (killAfter >= 0) {
            ::usleep(static_cast<useconds_t>(killAfter * 1e6));
            ::kill(game, SIGKILL);
        }
        int state = 0;
        ::waitpid(game, &state, 0);
        return WIFSIGNALED(state) && WTERMSIG(state) == SIGKILL;
    }
};

/// The player's saved data, as the next start of the game will find them.
struct Found {
    std::uint32_t Wins = 0;
    Ids Won;
    std::string Level;    // the level in play; empty: none
    long ArrowsLeft = 0;  // in this level

    /// Reads a copy of the data. Reading repairs what a kill has damaged, and the game itself must do that.
    explicit Found(const std::string& data) {
        const TempFolder copy;
        (void)engine::RunProcess({"cp", "-a", data + "/.", copy.Path()});
        const engine::Singletons singletons;
        engine::Paths().UseData(copy.Path());
        core::LocalStorage storage;
        const engine::Path folder = core::ApplicationUtils::SaveDirectory();
        const core::SavedRecord<gameplay::GameProfileData> profile(storage, folder, "GameProfileData");
        const core::SavedRecord<gameplay::GameSaveData> save(storage, folder, "gamesave/default");
        for (const auto& [mode, count] : profile->LevelsCompleted) Wins += count;
        const auto bytes = core::SavedBytes(storage, folder, "progress.dat", [](auto) {}).Read();
        core::ByteReader in(bytes ? std::string_view(*bytes) : std::string_view());
        while (in.HasMore()) Won.push_back(in.Int32());
        if (!save->Model) return;
        Level = save->LevelId;
        ArrowsLeft = std::ranges::count_if(save->Model->Arrows,
            [](const auto& arrow) { return arrow.State != gameplay::ArrowState::Solved; });
    }

    std::string Text() const {
        return engine::Format(
            "{0} wins, {1} levels won, level '{2}' with {3} arrows", Wins, Won.size(), Level, ArrowsLeft);
    }
};

/// The files by name, with the number of their copies: saves have some, other files count as 0.
std::map<std::string, int> FilesIn(const std::string& data) {
    static const std::regex copy("_back[0-9][0-9]$");
    std::map<std::string, int> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(data)) {
        if (!entry.is_regular_file()) continue;
        const std::string name = entry.path().lexically_relative(data).string();
        files[std::regex_replace(name, copy, "")] += std::regex_search(name, copy);
    }
    return files;
}

/// What is wrong after the game was killed during a win; empty: the player can go on.
std::string FaultAfterWin(const Found& before, const Found& now) {
    if (now.Wins == before.Wins) {
        if (now.Won != before.Won) return "the list has the win, the profile hasn't";
        return now.ArrowsLeft == 1 ? "" : "the level isn't as it was before the last move";
    }
    if (now.Wins != before.Wins + 1) return "the win counts more than once";
    // After all levels have been won, they come again. A level that is won once more moves to the end.
    Ids expected = before.Won;
    std::erase(expected, now.Won.back());
    expected.push_back(now.Won.back());
    if (now.Won != expected) return "the profile has the win, the list hasn't";
    if (now.Level == std::to_string(now.Won.back())) return "the level that was won can be won again";
    return "";
}

}  // namespace

int main(int count, char** words) {
    if (count != 4) {
        std::cerr << "kill_test GAME SLOW_DISK_LIBRARY KILLS\n";
        return 2;
    }
    const engine::Singletons singletons;
    const TempFolder folder;
    const Game game{words[1], words[2], folder.Path() + "/data"};
    const Game onFullDisk{words[1], words[2], game.Data, "40000"};
    const int kills = std::stoi(words[3]);
    std::mt19937 random(5);
    const auto upTo = [&](double most) { return std::uniform_real_distribution(0.0, most)(random); };

    const std::string playOn = "wait @game_window\nwait 4\nsolve\nwait @buttons/next\nwait 3\n";
    const Game nowhere{words[1], words[2], folder.Path() + "/nowhere", "1"};
    nowhere.Run(playOn);
    if (Found(nowhere.Data).Wins != 0) {
        std::cerr << "the game plays without the slow disk\n";
        return 1;
    }

    const Game newcomer{words[1], words[2], folder.Path() + "/newcomer", onFullDisk.Room};
    newcomer.Run(playOn);
    if (Found(newcomer.Data).Wins != 1) {
        std::cerr << "a full disk loses a new player's win\n";
        return 1;
    }

    // The game writes all files of its first minutes before the first kill, so that new files are noticed
    // later.
    if (game.Run(playOn + "tap @buttons/next\n" + playOn)) {
        std::cerr << "the game can't be played\n";
        return 1;
    }
    const auto files = FilesIn(game.Data);
    Found before(game.Data);
    int wins = 0;
    for (int kill = 1; kill <= kills; ++kill) {
        const bool isAtStart = kill % 5 == 0;
        const Game& killed = kill % 2 ? game : onFullDisk;
        const bool isKilled = isAtStart ? killed.Run("wait 99999", upTo(0.5))
                                        : killed.Run(engine::Format("win_and_die {0:0.0}", upTo(100)));
        const Found now(game.Data);
        std::string fault = isKilled ? "" : "the game ended by itself";
        if (fault.empty() && !isAtStart) fault = FaultAfterWin(before, now);
        if (fault.empty() && isAtStart && now.Text() != before.Text()) fault = "a start changed it";
        if (!fault.empty()) {
            std::cerr << "kill " << kill << ": " << fault << "\n  before: " << before.Text()
                      << "\n  now:    " << now.Text() << '\n';
            return 1;
        }
        wins += static_cast<int>(now.Wins - before.Wins);
        before = now;
    }
    game.Run("wait 3");
    int strays = 0;
    for (const auto& [name, copies] : FilesIn(game.Data)) {
        const bool isSave = copies > 0;  // new saves are allowed: features add them as the player goes on
        if ((isSave || files.contains(name)) && copies <= 3) continue;
        std::cerr << name << " has been left behind\n";
        ++strays;
    }
    std::cout << kills << " kills, " << wins << " wins\n";
    return strays == 0 ? 0 : 1;
}
