#include "services/Constants.h"
#include "tools/bench/Benches.h"
#include "tools/bench/NewProcess.h"
#include "tools/bench/Plain.h"
#include "tools/bench/WindowedGame.h"

#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

namespace tools {

namespace {

// Seconds until the game has come to rest, and seconds for which it is then measured.
constexpr double UntilQuiet = 10, Measured = 5;

double Megabytes() {
    std::ifstream file("/proc/self/statm");
    double all = 0, resident = 0;
    file >> all >> resident;
    return resident * static_cast<double>(::sysconf(_SC_PAGESIZE)) / 1e6;
}

}  // namespace

/// The processor time of the game while nobody touches it. A plain window takes none. The game shows windows
/// that `--open` knows, each in its own process.
void BenchRest() {
    const struct {
        const char* Name;
        std::string_view Window;
    } screens[] = {{"rest_menu", services::Constants::ScreenId::MainScreen},
        {"rest_level", {}},
        {"rest_win", services::Constants::ScreenId::WinScreen}};
    for (const auto& [name, window] : screens) {
        const auto rest = [&window = window] {
            WindowedGame game(WindowedGame::Showcase);
            if (window.empty()) {
                game.PlayLargestLevel();
            } else {
                game.Start(std::string(window));
            }
            return game.Rest(UntilQuiet, Measured);
        };
        Figure(name, InNewProcess(rest, 2), "ms a second");
    }

    const double bare = InNewProcess(
        [] {
            BareWindow window;
            window.Show({0, 0, 1, 1});
            return Megabytes();
        },
        3);
    // All rounds share this data folder, because the graphics driver builds its programs only at the first
    // start.
    const std::string data = std::filesystem::temp_directory_path() / "fletchwork_bench_rest";
    const double level = InNewProcess(
        [&data] {
            WindowedGame game({}, data);
            game.PlayLargestLevel();
            game.Rest(1, 0.1);  // one second until the game is at rest, then a tenth of a second more
            return Megabytes();
        },
        3);
    std::filesystem::remove_all(data);
    Figure("memory_bare_window", bare, "MB");
    Figure("memory_level", level, "MB");
    Figure("memory_level_to_bare_window", level / bare, "times");
}

}  // namespace tools
