/*
 * Times the level validator on the shipped levels against a bare solver, so that the ratio shows
 * what the full check costs beyond that minimum. BenchCheck reads the levels, makes sure that the
 * solver clears each of them, and then averages both times per level. The solver writes the arrows
 * into a grid and lets their heads run straight towards the edge, pass after pass.
 */
#include "engine/data/Paths.h"
#include "gameplay/levels/LevelDataValidator.h"
#include "tools/Verbs.h"
#include "tools/bench/Benches.h"
#include "tools/levels/LevelFolder.h"

#include <stdexcept>

namespace tools {

namespace {

/// The simplest program that finds out whether a level can be solved: arrows on a grid that leave until no
/// more can.
bool CanBeSolved(const gameplay::LevelData& level) {
    // An arrow reduced to the cell of its head and the step that the head takes.
    struct Walker {
        int Column, Row, Right, Down;
        bool IsGone;
    };
    const int width = level.FieldWidth, height = level.FieldHeight;
    // Each cell holds the index of the arrow that covers it, or -1 for none.
    std::vector<int> grid(static_cast<std::size_t>(width * height), -1);
    std::vector<Walker> arrows;
    for (const auto& [state, corners] : level.Arrows) {
        // Corners are a flat list of column and row pairs that count from 1. For {1, 1, 3, 1} the
        // arrow starts in cell (0, 0), steps right twice and ends with its head in (2, 0).
        int column = corners[0] - 1, row = corners[1] - 1, right = 0, down = 0;
        const int number = static_cast<int>(arrows.size());
        grid[static_cast<std::size_t>(row * width + column)] = number;
        for (std::size_t i = 2; i + 1 < corners.size(); i += 2) {
            const int toColumn = corners[i] - 1, toRow = corners[i + 1] - 1;
            // The sign of the difference gives a step of -1, 0 or 1. The loop below relies on
            // straight segments, since it stops only where column and row both match.
            right = (toColumn > column) - (toColumn < column);
            down = (toRow > row) - (toRow < row);
            while (column != toColumn || row != toRow) {
                column += right;
                row += down;
                grid[static_cast<std::size_t>(row * width + column)] = number;
            }
        }
        arrows.push_back({column, row, right, down, false});
    }
    std::size_t left = arrows.size();
    // An arrow that leaves only frees cells and never blocks another, so the order of leaving
    // can't change the result. The loop ends after a pass in which nothing left.
    for (bool isMoving = true; isMoving;) {
        isMoving = false;
        for (Walker& arrow : arrows) {
            if (arrow.IsGone) continue;
            int column = arrow.Column + arrow.Right, row = arrow.Row + arrow.Down;
            while (column >= 0 && column < width && row >= 0 && row < height) {
                const int other = grid[static_cast<std::size_t>(row * width + column)];
                // The grid is never cleared: cells of arrows that are gone simply count as empty.
                // An arrow's own body blocks it too.
                if (other >= 0 && !arrows[static_cast<std::size_t>(other)].IsGone) break;
                column += arrow.Right;
                row += arrow.Down;
            }
            // Still inside the field means that the run ended at another arrow or at its own body.
            if (column >= 0 && column < width && row >= 0 && row < height) continue;
            arrow.IsGone = isMoving = true;
            --left;
        }
    }
    return left == 0;
}

}  // namespace

/// Checks all shipped levels for every fault that a level can have.
void BenchCheck() {
    const auto levels = OrStop(LevelFolder{engine::Paths().Shipped / "levels"}.Read());
    const auto each = [&](auto work) {
        return SecondsOf(
                   [&] {
                       for (const gameplay::LevelData& level : levels) Use(work(level));
                   },
                   3) /
               static_cast<double>(levels.size());
    };
    for (const gameplay::LevelData& level : levels) {
        if (!CanBeSolved(level)) throw std::runtime_error("a level that ships can't be solved");
    }
    const double walk = each(&CanBeSolved);
    const double check =
        each([](const gameplay::LevelData& level) { return gameplay::LevelDataValidator::Validate(&level); });
    Figure("check.walk", walk * 1e6, "us/level");
    Figure("check.all", check * 1e6, "us/level");
    Figure("check.all_to_walk", check / walk, "times");
}

}  // namespace tools
