#include "core/container/ProjectContext.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Batch.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Walk.h"
#include "engine/run/Frame.h"
#include "engine/scene/Scenes.h"
#include "gameplay/board/GameBoard.h"
#include "services/modes/IGameModeController.h"
#include "shell/startup/Start.h"
#include "tools/bench/Benches.h"
#include "tools/levels/LevelFolder.h"

#include <algorithm>
#include <ctime>
#include <memory>
#include <stdexcept>
#include <vector>

namespace tools {

namespace {

constexpr double frame = 1.0 / 60;

/// Other programs on the machine don't count.
double ProcessorSeconds() {
    timespec time{};
    ::clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

gameplay::LevelData MostCrowdedLevel() {
    const auto levels = LevelFolder{"assets/levels"}.Read();
    if (!levels) throw std::runtime_error(levels.Fault());
    return *std::ranges::max_element(*levels, {}, [](const auto& level) { return level.Arrows.size(); });
}

/// The milliseconds of each frame, up to the list of what is to be drawn. The rest is the graphics card's
/// work.
std::vector<double> FramesOf(double seconds) {
    std::vector<double> times;
    for (double passed = 0; passed < seconds; passed += frame) {
        const double start = ProcessorSeconds();
        engine::Frames().Run(frame, false);
        engine::Batch batch(engine::ScreenView());
        batch.Add(engine::WalkVisuals());
        Use(batch.Finish());
        times.push_back((ProcessorSeconds() - start) * 1e3);
    }
    std::ranges::sort(times);
    return times;
}

}  // namespace

/// The largest level of the game on its screen: at rest, and with all arrows leaving while the dots ripple.
void BenchGame() {
    engine::TestApp app;
    shell::StartGame({.Open = "game_screen"});
    app.Run(8);
    const auto started = core::ProjectContext::GetInstance<services::IGameModeController>()->RequestGameStart(
        std::make_shared<gameplay::CoreGameData>(std::make_shared<gameplay::LevelData>(MostCrowdedLevel())),
        true,
        "");
    if (!started) throw std::logic_error(started.Fault());
    app.Run(8);
    auto* board = engine::FindFirst<gameplay::GameBoard>();
    if (!board) throw std::logic_error("no level is being played");

    Figure("game_arrows", board->Rules()->ArrowCount(), "arrows");
    const std::vector<double> resting = FramesOf(1);
    Figure("game_at_rest", resting[resting.size() / 2], "ms");
    board->AnimateFinish();
    const std::vector<double> moving = FramesOf(1);
    Figure("game_all_move", moving[moving.size() / 2], "ms");
    Figure("game_all_move_slowest", moving.back(), "ms");
    Figure("game_all_move_slowest_to_frame", moving.back() / (frame * 1e3), "of a 60 Hz frame");
}

}  // namespace tools
