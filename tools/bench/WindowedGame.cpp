#include "tools/bench/WindowedGame.h"

#include "core/container/ProjectContext.h"
#include "engine/Engine.h"
#include "engine/data/Paths.h"
#include "engine/debug/Player.h"
#include "engine/device/Device.h"
#include "engine/device/Window.h"
#include "engine/run/Frame.h"
#include "engine/run/Routine.h"
#include "engine/sound/Mixer.h"
#include "gameplay/records/GameProfileManager.h"
#include "services/Constants.h"
#include "shell/startup/Start.h"
#include "tools/bench/NewProcess.h"
#include "tools/levels/LevelFolder.h"

#include <GLES3/gl3.h>
#include <unistd.h>

#include <filesystem>

namespace tools {

WindowedGame::WindowedGame(const std::string& assets, const std::string& data)
    : _ownData(std::filesystem::temp_directory_path() / ("fletchwork_bench_" + std::to_string(::getpid()))),
      _app(*new engine::App) {
    engine::Paths().UseData(data.empty() ? _ownData : data);
    engine::Paths().ShippedFirst = assets;
    engine::OpenWindow(engine::Device(), "Fletchwork");
    engine::StartEngine();
}

WindowedGame::~WindowedGame() {
    std::filesystem::remove_all(_ownData);
}

void WindowedGame::Start(const std::string& open) {
    shell::StartGame({.Open = open});
}

void WindowedGame::PlayLargestLevel() {
    const auto run = [this](double seconds) {
        for (double time = 0; time < seconds; time += 0.05) DrawFrame(0.05);
    };
    Start(std::string(services::Constants::ScreenId::GameScreen));
    // The game reads its levels from the disk in real time, however fast the frames follow.
    constexpr double longest = 120;
    for (double time = 0; time < longest && !engine::FindShown("game_window"); time += 0.05) DrawFrame(0.05);
    run(4);
    // After so many levels a player has had all lessons, so none covers the board.
    constexpr std::uint32_t levelsCompleted = 100;
    core::ProjectContext::GetInstance<gameplay::GameProfileManager>()->SetLevelsCompleted(
        gameplay::GameMode::Default, levelsCompleted);
    StartLevel(LargestLevel());
    run(8);
}

void WindowedGame::DrawFrame(double seconds) {
    engine::Frames().Run(seconds, true);
    glFinish();
}

double WindowedGame::Rest(double untilQuiet, double seconds) {
    _frameEnded = ThreadSeconds();
    engine::Frames().AttachFirst(
        engine::Step::Begin,
        "bench",
        [this] { _betweenFrames += ThreadSeconds() - _frameEnded; },
        engine::Follows);
    engine::Frames().Attach(
        engine::Step::Free, "bench", [this] { _frameEnded = ThreadSeconds(); }, engine::Follows);
    const auto awake = [this] { return ProcessorSeconds() - _betweenFrames; };
    double used = 0;
    engine::Run(_app, [&]() -> engine::Routine {
        co_await engine::RealSeconds(static_cast<float>(untilQuiet));
        const double start = awake();
        co_await engine::RealSeconds(static_cast<float>(seconds));
        used = awake() - start;
        engine::Device().Quit();
    });
    engine::Mixer().OpenSpeakers();
    engine::RunUntilQuit(engine::Device());
    return used / seconds * 1000;
}

}  // namespace tools
