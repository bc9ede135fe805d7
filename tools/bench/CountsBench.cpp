#include "engine/assets/Assets.h"
#include "engine/data/Paths.h"
#include "engine/debug/Script.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Camera.h"
#include "engine/net/LocalServers.h"
#include "engine/run/Frame.h"
#include "engine/run/Tasks.h"
#include "engine/sound/Mix.h"
#include "servers/AllServers.h"
#include "servers/LocalServer.h"
#include "services/Constants.h"
#include "shell/startup/Start.h"
#include "tools/Verbs.h"
#include "tools/bench/Benches.h"
#include "tools/bench/NewProcess.h"
#include "tools/bench/WindowedGame.h"

#include <GLES3/gl3.h>
#include <dlfcn.h>

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace {

std::uint64_t sentBytes = 0;

template <class F>
F* Driver(const char* name) {
    return reinterpret_cast<F*>(::dlsym(RTLD_NEXT, name));
}

}  // namespace

// The engine calls these functions instead of those of the graphics driver. They count the bytes that are
// sent to the graphics card, and then call the driver.
extern "C" {
void glBufferData(GLenum target, GLsizeiptr size, const void* data, GLenum usage) {
    static auto* const send = Driver<decltype(glBufferData)>("glBufferData");
    sentBytes += static_cast<std::uint64_t>(size);
    send(target, size, data, usage);
}
void glTexSubImage2D(GLenum target,
    GLint level,
    GLint x,
    GLint y,
    GLsizei width,
    GLsizei height,
    GLenum format,
    GLenum type,
    const void* pixels) {
    static auto* const send = Driver<decltype(glTexSubImage2D)>("glTexSubImage2D");
    sentBytes +=
        static_cast<std::uint64_t>(width) * static_cast<std::uint64_t>(height) * (format == GL_RED ? 1 : 4);
    send(target, level, x, y, width, height, format, type, pixels);
}
}

namespace tools {

namespace {

// The benchmark starts processes and counts their work. This environment variable tells such a process what
// to do: one of the words below, or the folder of a player's data, with which it starts the game.
constexpr const char* CountedWork = "FLETCH_COUNTED_WORK";
constexpr std::string_view Nothing = "nothing";  // only loads the program with all its libraries
constexpr std::string_view Music = "music";
constexpr int MusicSeconds = 10;

/// Runs the start of the game until the player can tap. Pictures are prepared but not drawn, because drivers
/// differ from machine to machine.
void PlayStart(const std::string& data) {
    engine::TestApp game({.Device = "narrow", .Data = data});
    shell::StartGame({});
    const auto isReady = [] { return engine::FindShown("game_window") || engine::FindShown("start"); };
    // The most frames that the game's start may take, and the frames after its first picture whose work still
    // counts.
    constexpr int longest = 600, afterwards = 30;
    for (int i = 0, left = afterwards; i < longest && left > 0; ++i) {
        game.Step(FrameSeconds);
        engine::Batch batch(engine::ScreenView());
        batch.Add(engine::WalkVisuals());
        Use(batch.Finish());
        if (isReady()) --left;
    }
}

void PlayMusic() {
    const engine::TestApp app;
    engine::Mix mix;
    mix.Start(engine::Assets().Get<engine::Clip>("sounds/music/game.ogg"), {.IsLooping = true}, 0);
    std::vector<float> block(engine::Mix::Rate / 100 * 2);
    for (int i = 0; i < MusicSeconds * 100; ++i) mix.Render(block);
}

struct Counted {
    double Instructions = 0, Allocations = 0;
};

/// Reads the costs of functions from the output of callgrind. Some lines have costs; others have calls, whose
/// costs are in the line below.
Counted ReadCounts(const std::string& path) {
    Counted counted;
    std::ifstream file(path);
    std::string called;
    // The names of functions by their numbers, because each name is written only once.
    std::map<std::string, std::string> names;
    for (std::string line; std::getline(file, line);) {
        if (line.starts_with("cfn=") || line.starts_with("fn=")) {
            const std::string number = line.substr(line.find('('), line.find(')') - line.find('(') + 1);
            if (const std::size_t name = line.find(") "); name != line.npos)
                names[number] = line.substr(name + 2);
            if (line.starts_with("cfn=")) called = names[number];
        } else if (line.starts_with("calls=") &&
                   (called == "malloc" || called == "calloc" || called == "realloc")) {
            counted.Allocations += std::strtod(line.c_str() + 6, nullptr);
        } else if (line.starts_with("totals: ")) {
            counted.Instructions = std::strtod(line.c_str() + 8, nullptr);
        }
    }
    return counted;
}

Counted Count(std::string_view work) {
    const std::string program = std::filesystem::canonical("/proc/self/exe"),
                      counts = std::filesystem::temp_directory_path() / "fletchwork_counts";
    ::setenv(CountedWork, std::string(work).c_str(), 1);
    const auto run = engine::RunProcess(
        {"valgrind", "--tool=callgrind", "--callgrind-out-file=" + counts, program, "bench", "counts"});
    ::unsetenv(CountedWork);
    const Counted counted = ReadCounts(counts);
    std::filesystem::remove(counts);
    if (run.ExitCode != 0 || counted.Instructions == 0)
        throw std::runtime_error("nothing can be counted: is valgrind installed?\n" + run.Output);
    return counted;
}

void PrintStart(const std::string& name, const Counted& whole, const Counted& program) {
    const double instructions = whole.Instructions - program.Instructions;
    Figure((name + "_instructions").c_str(), instructions / 1e6, "million");
    Figure((name + "_allocations").c_str(), (whole.Allocations - program.Allocations) / 1e3, "thousand");
}

/// The most megabytes that one frame sends to the graphics card while a new player wins the first level: from
/// the last tap until the buttons have appeared.
double SentByWin() {
    engine::TestApp game({.Device = "narrow"});
    shell::StartGame({});
    OrStop(engine::Scripts().Play("wait @game_window\nwait 4\nsolve", "win"));
    engine::Frames().DrawNow();
    std::uint64_t most = 0;
    for (double time = 0; time < 5; time += FrameSeconds) {
        const std::uint64_t before = sentBytes;
        game.Step(FrameSeconds);
        engine::Frames().DrawNow();
        most = std::max(most, sentBytes - before);
    }
    return static_cast<double>(most) / 1e6;
}

/// The number of frames in a minute in the menu with its seven banners, without any touch.
double FramesAtRest(bool hasAnswers) {
    servers::LocalServer server;
    servers::ServeAll(server, ".");
    server.Start();
    engine::TestApp game;
    if (hasAnswers) engine::UseLocalServers(server.Url());
    engine::Paths().ShippedFirst = WindowedGame::Showcase;
    shell::StartGame({.Open = std::string(services::Constants::ScreenId::MainScreen)});
    const auto step = [&game](double seconds) {
        game.Step(seconds);
        engine::Frames().DrawNow();
    };
    for (double time = 0; time < 10; time += FrameSeconds) step(FrameSeconds);
    int frames = 0;
    for (double time = 0, rest = 0; time < 60; time += rest, ++frames) {
        rest = std::clamp(engine::Frames().RestsFor(), FrameSeconds, 60.0);
        step(rest);
    }
    return frames;
}

}  // namespace

/// The costs that matter on a slow phone, as counts that don't depend on how busy this machine is.
void BenchCounts() {
    if (const char* work = std::getenv(CountedWork)) {
        if (work == Music) PlayMusic();
        if (work != Music && work != Nothing) PlayStart(work);
        return;
    }
    const std::string data = std::filesystem::temp_directory_path() / "fletchwork_bench_counts";
    std::filesystem::remove_all(data);
    const Counted program = Count(Nothing);
    PrintStart("count_first_start", Count(data), program);
    // Makes the data of a player who has won a level and has seen the menu before.
    InNewProcess(
        [&] {
            engine::TestApp game({.Device = "narrow", .Data = data});
            shell::StartGame({});
            OrStop(engine::Scripts().Play(
                "wait @game_window\nwait 4\nsolve\nwait @buttons/next\nwait 5", "win"));
            return 0.0;
        },
        1);
    InNewProcess(
        [&] {
            PlayStart(data);
            return 0.0;
        },
        1);
    PrintStart("count_later_start", Count(data), program);
    std::filesystem::remove_all(data);
    const double music = Count(Music).Instructions - program.Instructions;
    Figure("count_music_instructions", music / MusicSeconds / 1e6, "million a second");
    const auto atRest = [](bool hasAnswers) {
        return InNewProcess([=] { return FramesAtRest(hasAnswers); }, 1);
    };
    Figure("count_menu_frames_at_rest", atRest(true), "a minute");
    Figure("count_menu_frames_without_answers", atRest(false), "a minute");
    Figure("count_win_sent_in_a_frame", InNewProcess(&SentByWin, 1), "MB");
}

}  // namespace tools
