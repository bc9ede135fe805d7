#include "engine/debug/Script.h"
#include "engine/debug/TestApp.h"
#include "engine/run/Frame.h"
#include "engine/run/Tasks.h"
#include "engine/scene/Scenes.h"
#include "gameplay/board/GameBoard.h"
#include "services/Constants.h"
#include "shell/startup/Start.h"
#include "tools/Verbs.h"
#include "tools/bench/Benches.h"
#include "tools/bench/NewProcess.h"
#include "tools/bench/Plain.h"
#include "tools/bench/WindowedGame.h"
#include "ui/windows/WindowsManager.h"

#include <GLES3/gl3.h>
#include <sys/resource.h>

#include <chrono>
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <thread>

namespace tools {

namespace {

using Clock = std::chrono::steady_clock;

/// The time until a process of the game's size has started, with all its libraries.
double EmptyProcess() {
    engine::RunProcess({GameProgram(), "--help"});
    rusage used{};
    ::getrusage(RUSAGE_CHILDREN, &used);
    const auto seconds = [](timeval time) {
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_usec) * 1e-6;
    };
    return seconds(used.ru_utime) + seconds(used.ru_stime);
}

/// Whether a tap on the first free arrow would have an effect.
bool IsBoardPlayable() {
    const auto* windows = engine::FindFirst<ui::WindowsManager>();
    const auto* top = windows ? windows->GetTop() : nullptr;
    const auto* board = engine::FindFirst<gameplay::GameBoard>();
    return top && top->ScreenId() == services::Constants::ScreenId::GameScreen && top->IsSubscribed() &&
           board && !board->GetReleasableArrows().empty();
}

/// The time until a player can tap the first board. It is measured in real time, with the splash and
/// everything else on the way. Only the first picture is drawn, because the rest depends on the device's
/// graphics.
double PlayableBoard() {
    const auto start = Clock::now();
    WindowedGame game;
    game.Start();
    game.DrawFrame(FrameSeconds);
    while (!IsBoardPlayable() && SecondsSince(start) < 60) {
        const auto now = Clock::now();
        engine::Frames().Run(FrameSeconds, false);
        std::this_thread::sleep_for(std::chrono::duration<double>(FrameSeconds - SecondsSince(now)));
    }
    return SecondsSince(start);
}

/// The time of the game's frames until a condition is true. The clock stands still between frames, so only
/// fades and animations count, and not the work of the machine.
double SecondsUntil(engine::TestApp& game, const std::function<bool()>& isThere) {
    int frames = 0;
    for (; !isThere() && frames < 3600; ++frames) game.Step(FrameSeconds);
    return frames * FrameSeconds;
}

bool TakesTaps(std::string_view screen, std::string_view button) {
    const auto* windows = engine::FindFirst<ui::WindowsManager>();
    const auto* top = windows ? windows->GetTop() : nullptr;
    return top && top->ScreenId() == screen && windows->TakesPresses() && engine::FindShown(button);
}

/// Measures how long a new player waits: for the first level, for the second one, and at the start on the
/// next day.
void BenchWaits() {
    const std::string data = std::filesystem::temp_directory_path() / "fletchwork_bench_waits";
    std::filesystem::remove_all(data);
    {
        engine::TestApp game({.Data = data});
        shell::StartGame({});
        Figure("wait_first_start", SecondsUntil(game, &IsBoardPlayable), "s");
        OrStop(engine::Scripts().Play("wait 4\nsolve\nwait @buttons/next\nwait 5", "win"));
        game.Tap("buttons/next");
        Figure("wait_next_level", SecondsUntil(game, &IsBoardPlayable), "s");
    }
    engine::TestApp game({.Data = data});
    shell::StartGame({});
    const double menu =
        SecondsUntil(game, [] { return TakesTaps(services::Constants::ScreenId::MainScreen, "start"); });
    game.Tap("start");
    Figure("wait_menu", menu, "s");
    Figure("wait_menu_to_board", SecondsUntil(game, &IsBoardPlayable), "s");
    std::filesystem::remove_all(data);
}

}  // namespace

/// Measures the start of the game, and of plain programs to compare it with, in processor time. The plain
/// window has only a color, as the game's has at first. Another plain program draws one arrow, as the splash
/// does.
void BenchStart() {
    constexpr int rounds = 20;  // results differ by about a tenth
    const double process = InNewProcess(&EmptyProcess, rounds);
    const auto least = [&](const std::function<void()>& work) {
        return process + InNewProcess(
                             [&] {
                                 const double start = ProcessorSeconds();
                                 work();
                                 return ProcessorSeconds() - start;
                             },
                             rounds);
    };
    const double bare = least([] { BareWindow().Show({0, 0, 1, 1}); });
    const double arrow = least([] {
        PlainBoard board;
        board.Arrows = {{{0, 0}, {1, 0}}};
        board.Compute(0);
        PlainBoardWindow(5, 0).Draw(board);
    });
    // The game was started before, so the graphics driver has already built its programs.
    const std::string data = std::filesystem::temp_directory_path() / "fletchwork_bench_start";
    std::filesystem::remove_all(data);
    const auto play = [&data](bool waitsForSplash) {
        WindowedGame game({}, data);
        game.Start();
        if (waitsForSplash) game.DrawFrame(FrameSeconds);
    };
    InNewProcess(
        [&] {
            play(true);
            engine::Tasks().Wait();
            return 0.0;
        },
        1);
    const double window = least([&] {
        play(false);
        glFinish();
    });
    const double splash = least([&] { play(true); });
    std::filesystem::remove_all(data);

    Figure("start_process", process * 1000, "ms");
    Figure("start_bare_window", bare * 1000, "ms");
    Figure("start_first_picture", window * 1000, "ms");
    Figure("start_first_picture_to_bare_window", window / bare, "times");
    Figure("start_plain_arrow", arrow * 1000, "ms");
    Figure("start_splash", splash * 1000, "ms");
    Figure("start_splash_to_bare_window", splash / bare, "times");
    Figure("start_splash_to_plain_arrow", splash / arrow, "times");
    Figure("start_playable_board", InNewProcess(&PlayableBoard, 1), "s");
    InNewProcess(
        [] {
            BenchWaits();
            return 0.0;
        },
        1);
}

}  // namespace tools
