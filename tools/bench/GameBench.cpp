#include "engine/draw/Screen.h"
#include "engine/run/Frame.h"
#include "engine/scene/Scenes.h"
#include "gameplay/board/GameBoard.h"
#include "services/Constants.h"
#include "tools/bench/Benches.h"
#include "tools/bench/NewProcess.h"
#include "tools/bench/Plain.h"
#include "tools/bench/WindowedGame.h"
#include "tools/levels/LevelFolder.h"

#include <algorithm>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace tools {

namespace {

namespace ScreenId = services::Constants::ScreenId;

/// The time of a frame in milliseconds of processor time: the median of one second.
double FrameOf(const std::function<void(double time)>& draw) {
    std::vector<double> frames;
    for (double time = 0; time < 1; time += FrameSeconds) {
        const double start = ProcessorSeconds();
        draw(time);
        frames.push_back((ProcessorSeconds() - start) * 1e3);
    }
    std::ranges::sort(frames);
    return frames[frames.size() / 2];
}

double GameFrame(bool allMove) {
    WindowedGame game;
    game.PlayLargestLevel();
    auto* board = engine::FindFirst<gameplay::GameBoard>();
    if (!board) throw std::logic_error("no level is being played");
    if (allMove) board->AnimateFinish();
    return FrameOf([&](double) { game.DrawFrame(FrameSeconds); });
}

/// The time within which 19 of 20 frames are ready. Only frames that draw something new count, from the start
/// of the game on. Only the main thread counts, because drawing depends on the device's graphics.
double ChangingFrame(std::string_view window) {
    WindowedGame game(WindowedGame::Showcase);
    game.Start(std::string(window));
    std::vector<double> frames;
    for (double time = 0; time < 15; time += FrameSeconds) {
        const double start = ThreadSeconds();
        engine::Frames().Run(FrameSeconds, true);
        const double taken = ThreadSeconds() - start;
        if (engine::Screen().RestsFor() == 0) frames.push_back(taken * 1e3);
    }
    std::ranges::sort(frames);
    return frames.at(frames.size() * 19 / 20);
}

/// The time of a frame in a plain program that draws the level's arrows and dots as large as the game does.
double PlainFrame(const gameplay::LevelData& level) {
    PlainBoard board;
    const auto width = static_cast<float>(level.FieldWidth), height = static_cast<float>(level.FieldHeight);
    const auto place = [&](int column, int row) {
        return engine::Vec2{
            static_cast<float>(column) - (width + 1) / 2, (height + 1) / 2 - static_cast<float>(row)};
    };
    for (const auto& arrow : level.Arrows) {
        auto& corners = board.Arrows.emplace_back();
        for (std::size_t i = 0; i + 1 < arrow.Positions.size(); i += 2) {
            corners.push_back(place(arrow.Positions[i], arrow.Positions[i + 1]));
        }
    }
    for (int row = 1; row <= level.FieldHeight; ++row) {
        for (int column = 1; column <= level.FieldWidth; ++column) board.Dots.push_back(place(column, row));
    }
    PlainBoardWindow window(std::max(height, width * 2) / 2);
    return FrameOf([&](double time) {
        const double way = time < 0.5 ? 60 * time * time : 15 + 60 * (time - 0.5);
        board.Compute(static_cast<float>(way), 0.08f);
        window.Draw(board);
    });
}

}  // namespace

/// The game's largest level on its screen: at rest, and while all arrows leave and the dots ripple.
void BenchGame() {
    const gameplay::LevelData& level = LargestLevel();
    const double resting = InNewProcess([&] { return GameFrame(false); });
    const double moving = InNewProcess([&] { return GameFrame(true); });
    const double plain = InNewProcess([&] { return PlainFrame(level); });
    Figure("game_arrows", static_cast<double>(level.Arrows.size()), "arrows");
    Figure("game_at_rest", resting, "ms");
    Figure("game_all_move", moving, "ms");
    Figure("game_all_move_plain", plain, "ms");
    Figure("game_all_move_to_plain", moving / plain, "times");
    Figure("game_menu_changing", InNewProcess([] { return ChangingFrame(ScreenId::MainScreen); }, 3), "ms");
    Figure("game_win_changing", InNewProcess([] { return ChangingFrame(ScreenId::WinScreen); }, 3), "ms");
}

}  // namespace tools
