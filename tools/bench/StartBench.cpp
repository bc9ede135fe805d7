#include "engine/Engine.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/device/Desktop.h"
#include "engine/device/Window.h"
#include "engine/run/App.h"
#include "engine/run/Frame.h"
#include "engine/run/Tasks.h"
#include "engine/scene/Scenes.h"
#include "gameplay/board/GameBoard.h"
#include "services/Constants.h"
#include "shell/startup/Start.h"
#include "tools/bench/Benches.h"
#include "ui/windows/WindowsManager.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <stdlib.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <memory>
#include <thread>

namespace tools {

namespace {

using Clock = std::chrono::steady_clock;

double SecondsSince(Clock::time_point start) {
    return std::chrono::duration<double>(Clock::now() - start).count();
}

/// The least that shows something: a window filled with one color.
void ShowBareWindow() {
    SDL_Init(SDL_INIT_VIDEO);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_Window* window = SDL_CreateWindow("bare", 0, 0, 400, 800, SDL_WINDOW_OPENGL);
    SDL_GLContext context = SDL_GL_CreateContext(window);
    glClearColor(0, 0, 1, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glFinish();
    SDL_GL_SwapWindow(window);
    SDL_GL_DeleteContext(context);
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

/// The first arrow that may leave would answer a tap.
bool IsBoardPlayable() {
    const auto* windows = engine::FindFirst<ui::WindowsManager>();
    const auto* top = windows ? windows->GetTop() : nullptr;
    const auto* board = engine::FindFirst<gameplay::GameBoard>();
    return top && top->ScreenId() == services::Constants::ScreenId::GameScreen && top->IsSubscribed() &&
           board &&
           std::ranges::any_of(board->GetReleasableArrows(), [&](int arrow) { return board->Stands(arrow); });
}

struct Start {
    double FirstPicture = 0;
    double PlayableBoard = 0;  // with the splash and all that appears on the way
};

/// A new player's start, in real time. Only the first picture is drawn: the rest is up to the device's
/// graphics.
Start StartTheGame(const std::string& data) {
    Start seconds;
    const auto start = Clock::now();
    engine::App app;
    engine::Paths().UseData(data);
    auto made =
        std::make_unique<engine::DesktopDevice>(engine::DesktopDevice::Options{"phone", false, {"en-US"}});
    engine::DesktopDevice& device = *made;
    engine::SetDevice(std::move(made));
    engine::OpenWindow(device, "Fletchwork");
    engine::StartEngine();
    shell::StartGame({});
    constexpr double frame = 1.0 / 60;
    engine::Frames().Run(frame, true);
    seconds.FirstPicture = SecondsSince(start);
    while (!IsBoardPlayable() && SecondsSince(start) < 60) {
        const auto now = Clock::now();
        engine::Frames().Run(frame, false);
        std::this_thread::sleep_for(std::chrono::duration<double>(frame - SecondsSince(now)));
    }
    seconds.PlayableBoard = SecondsSince(start);
    return seconds;
}

}  // namespace

/// Without a display it draws into the void, by software.
void BenchStart() {
    if (!::getenv("DISPLAY") && !::getenv("WAYLAND_DISPLAY")) ::setenv("SDL_VIDEODRIVER", "offscreen", 0);
    const auto game =
        std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "src/fletchwork";
    const double process = SecondsOf([&] { engine::RunProcess({game.string(), "--help"}); }, 1, 5);
    const double bare = SecondsOf(&ShowBareWindow, 1, 5);

    const auto data = std::filesystem::temp_directory_path() / "fletchwork_start_bench";
    std::filesystem::remove_all(data);
    const Start seconds = StartTheGame(data.string());
    std::filesystem::remove_all(data);

    Figure("start_process", process * 1000, "ms");
    Figure("start_bare_window", bare * 1000, "ms");
    Figure("start_first_picture", (process + seconds.FirstPicture) * 1000, "ms");
    Figure(
        "start_first_picture_to_bare_window", (process + seconds.FirstPicture) / (process + bare), "times");
    Figure("start_playable_board", process + seconds.PlayableBoard, "s");
}

}  // namespace tools
