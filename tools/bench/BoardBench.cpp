/*
 * Times how long the game's arrow view takes to rebuild 250 arrows, next to PlainBoard, which
 * computes triangles from the same field with simple code. CrowdedField grows the arrows cell by
 * cell, and both sides get its result with one distance and one colour, so that their times can be
 * compared. Each side runs once before the clock starts. After that the view is timed with all
 * arrows dirty, with one dirty, and with none.
 */
#include "engine/base/Random.h"
#include "engine/debug/TestApp.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "gameplay/RegisterTypes.h"
#include "gameplay/render/ArrowRendererView.h"
#include "tools/bench/Benches.h"
#include "tools/bench/Plain.h"

#include <array>
#include <stdexcept>

namespace tools {

namespace {

using engine::Vec2;

constexpr engine::Color Ink{0, 0, 0, 1};
constexpr int Columns = 30, Rows = 40, ArrowCount = 250;

/// A full field: arrows of 3 to 6 dots, side by side wherever there is room.
std::vector<std::vector<Vec2>> CrowdedField() {
    // The seed is a constant, so that each run measures the same field and figures can be compared
    // between runs.
    engine::RandomSource random(1);
    std::vector<bool> isTaken(Columns * Rows);
    const auto isFree = [&](int x, int y) {
        return x >= 0 && x < Columns && y >= 0 && y < Rows && !isTaken[y * Columns + x];
    };
    std::vector<std::vector<Vec2>> arrows;
    for (int start = 0; start < Columns * Rows && arrows.size() < ArrowCount; ++start) {
        int x = start % Columns, y = start / Columns;
        if (!isFree(x, y)) continue;
        std::vector<Vec2> corners;
        int way = random.Int(0, 4);
        for (int length = 3 + random.Int(0, 4); length > 0; --length) {
            isTaken[y * Columns + x] = true;
            // Rows count downwards but Y points up, so row 3 becomes Y = -3.
            corners.push_back({static_cast<float>(x), static_cast<float>(-y)});
            static constexpr std::array<std::pair<int, int>, 4> ways{{{1, 0}, {0, 1}, {-1, 0}, {0, -1}}};
            // Tries the current way first and then the others in order. An arrow that heads for
            // way 3 and finds only way 0 free gets turns = 1, and (3 + 1) % 4 = 0. Four failed
            // tries mean that the arrow is boxed in and ends here, shorter than planned.
            int turns = 0;
            const auto next = [&] { return ways[(way + turns) % 4]; };
            while (turns < 4 && !isFree(x + next().first, y + next().second)) ++turns;
            if (turns == 4) break;
            way = (way + turns) % 4;
            x += ways[way].first;
            y += ways[way].second;
        }
        // An arrow needs two dots to have a direction. A single dot is dropped, but its cell stays
        // taken.
        if (corners.size() >= 2) arrows.push_back(std::move(corners));
    }
    if (arrows.size() < ArrowCount) throw std::logic_error("there is no room for so many arrows");
    return arrows;
}

}  // namespace

/// A full level whose arrows all move at once, which never happens in play.
void BenchBoard() {
    engine::TestApp app;
    gameplay::RegisterTypes();
    const auto source = engine::ReadTemplate(
        "<Node><MeshView/><ArrowRendererView lineWidth='0.16' headWidth='0.44' headLength='0.36' "
        "headOffset='-0.04' headCornerRadius='0.05'/></Node>",
        "bench");
    auto& view = *engine::Instantiate(**source).Get<gameplay::ArrowRendererView>();
    const auto field = CrowdedField();
    std::vector<std::shared_ptr<gameplay::ArrowModel>> arrows;
    for (const auto& corners : field) {
        arrows.push_back(std::make_shared<gameplay::ArrowModel>(static_cast<int>(arrows.size()), corners));
        arrows.back()->Color = Ink;
        view.AddArrow(arrows.back());
    }
    constexpr float distance = 0.4f;
    const auto moveAll = [&] {
        for (const auto& arrow : arrows) {
            arrow->Distance = distance;
            arrow->IsDirty = true;
        }
        view.OnLate(0);
    };
    PlainBoard board;
    board.Arrows = field;
    // With a colour set, the plain board also writes one colour per vertex.
    board.Color = &Ink;
    const auto computeAll = [&] { board.Compute(distance); };

    // Runs both once untimed, so that the first growth of their buffers isn't measured and the
    // mesh has its indices for the triangle count.
    moveAll();
    computeAll();
    const engine::Mesh& mesh = *view.Get<engine::MeshView>()->Mesh;
    const double plain = SecondsOf(computeAll, 20), all = SecondsOf(moveAll, 20);
    Figure("board.triangles", static_cast<double>(mesh.Indices.size()) / 3, "triangles");
    Figure("board.plain", plain * 1e6, "us");
    Figure("board.all_move", all * 1e6, "us");
    Figure("board.all_move_to_plain", all / plain, "times");
    const auto moveOne = [&] {
        // Index 100 exists, because CrowdedField throws unless it has placed all 250 arrows.
        arrows[100]->IsDirty = true;
        view.OnLate(0);
    };
    Figure("board.one_moves", SecondsOf(moveOne, 20) * 1e6, "us");
    Figure("board.idle", SecondsOf([&] { view.OnLate(0); }, 1000) * 1e6, "us");
}

}  // namespace tools
