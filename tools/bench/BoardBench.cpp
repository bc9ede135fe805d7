#include "engine/base/Random.h"
#include "engine/debug/TestApp.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "gameplay/RegisterTypes.h"
#include "gameplay/render/ArrowRendererView.h"
#include "tools/bench/Benches.h"

#include <array>
#include <cmath>
#include <stdexcept>

namespace tools {

namespace {

using engine::Color;
using engine::Vec2;

constexpr int columns = 30, rows = 40, arrowCount = 250;

/// Arrows of 3 to 6 dots, side by side wherever there is room.
std::vector<std::vector<Vec2>> CrowdedField() {
    engine::RandomSource random(1);
    std::vector<bool> isTaken(columns * rows);
    const auto isFree = [&](int x, int y) {
        return x >= 0 && x < columns && y >= 0 && y < rows &&
               !isTaken[static_cast<std::size_t>(y * columns + x)];
    };
    std::vector<std::vector<Vec2>> arrows;
    for (int start = 0; start < columns * rows && arrows.size() < arrowCount; ++start) {
        int x = start % columns, y = start / columns;
        if (!isFree(x, y)) continue;
        std::vector<Vec2> corners;
        int way = random.Int(0, 4);
        for (int length = 3 + random.Int(0, 4); length > 0; --length) {
            isTaken[static_cast<std::size_t>(y * columns + x)] = true;
            corners.push_back({static_cast<float>(x), static_cast<float>(-y)});
            static constexpr std::array<std::pair<int, int>, 4> ways{{{1, 0}, {0, 1}, {-1, 0}, {0, -1}}};
            int turns = 0;
            const auto next = [&] { return ways[static_cast<std::size_t>((way + turns) % 4)]; };
            while (turns < 4 && !isFree(x + next().first, y + next().second)) ++turns;
            if (turns == 4) break;
            way = (way + turns) % 4;
            x += ways[static_cast<std::size_t>(way)].first;
            y += ways[static_cast<std::size_t>(way)].second;
        }
        if (corners.size() >= 2) arrows.push_back(std::move(corners));
    }
    if (arrows.size() < arrowCount) throw std::logic_error("there is no room for so many arrows");
    return arrows;
}

// ---- The same triangles, computed one by one into one buffer

constexpr float lineWidth = 0.16f, headWidth = 0.44f, headLength = 0.36f, headOffset = -0.04f,
                headRadius = 0.05f;
constexpr int roundSteps = 6;

struct Buffer {
    std::vector<Vec2> Positions;
    std::vector<Color> Colors;
    std::vector<std::uint32_t> Indices;

    std::uint32_t Add(Vec2 position, const Color& color) {
        Positions.push_back(position);
        Colors.push_back(color);
        return static_cast<std::uint32_t>(Positions.size() - 1);
    }
    void AddQuad(Vec2 a, Vec2 b, Vec2 c, Vec2 d, const Color& color) {
        const std::uint32_t first = Add(a, color);
        Add(b, color);
        Add(c, color);
        Add(d, color);
        Indices.insert(Indices.end(), {first, first + 1, first + 2, first + 2, first + 1, first + 3});
    }
    void AddSector(Vec2 at, Vec2 way, float from, float to, float radius, const Color& color) {
        const std::uint32_t middle = Add(at, color);
        const float start = std::atan2(way.Y, way.X) + from;
        for (int i = 0; i <= roundSteps; ++i) {
            const float angle = start + (to - from) * static_cast<float>(i) / roundSteps;
            Add(at + Vec2{std::cos(angle), std::sin(angle)} * radius, color);
        }
        for (std::uint32_t i = 1; i <= roundSteps; ++i) {
            Indices.insert(Indices.end(), {middle, middle + i + 1, middle + i});
        }
    }
    void AddHead(Vec2 at, Vec2 way, const Color& color) {
        const Vec2 side{-way.Y, way.X};
        const Vec2 corners[] = {at + way * (headOffset + headLength),
            at + way * headOffset + side * (headWidth / 2),
            at + way * headOffset - side * (headWidth / 2)};
        const std::uint32_t middle = Add({}, color);
        for (int i = 0; i < 3; ++i) {
            const Vec2 toLast = corners[(i + 2) % 3] - corners[i], toNext = corners[(i + 1) % 3] - corners[i];
            const Vec2 a = toLast / toLast.Length(), b = toNext / toNext.Length();
            const float half = std::acos(a.Dot(b)) / 2;
            const Vec2 center = corners[i] + (a + b) / (a + b).Length() * (headRadius / std::sin(half));
            const Vec2 from = corners[i] + a * (headRadius / std::tan(half)) - center;
            const Vec2 to = corners[i] + b * (headRadius / std::tan(half)) - center;
            const float start = std::atan2(from.Y, from.X);
            const float sweep = std::remainder(std::atan2(to.Y, to.X) - start, 2 * engine::Pi);
            for (int k = 0; k <= roundSteps; ++k) {
                const float angle = start + sweep * static_cast<float>(k) / roundSteps;
                Add(center + Vec2{std::cos(angle), std::sin(angle)} * headRadius, color);
            }
        }
        const auto count = static_cast<std::uint32_t>(Positions.size()) - middle - 1;
        Vec2 sum;
        for (std::uint32_t i = 1; i <= count; ++i) {
            sum += Positions[middle + i];
            Indices.insert(Indices.end(), {middle, middle + 1 + i % count, middle + i});
        }
        Positions[middle] = sum / static_cast<float>(count);
    }
};

void AddArrow(Buffer& buffer, const std::vector<Vec2>& corners, float distance, const Color& color) {
    // The tail has left the first corner; the head is as far beyond the last one.
    std::vector<Vec2> points;
    float left = distance;
    for (std::size_t i = 1; i < corners.size(); ++i) {
        const Vec2 segment = corners[i] - corners[i - 1];
        if (points.empty() && left <= segment.Length()) {
            points.push_back(corners[i - 1] + segment / segment.Length() * left);
        }
        left -= segment.Length();
        if (!points.empty() && i + 1 < corners.size()) points.push_back(corners[i]);
    }
    const Vec2 last = corners.back() - corners[corners.size() - 2];
    points.push_back(corners.back() + last / last.Length() * distance);

    const float half = lineWidth / 2;
    Vec2 before;
    for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        const Vec2 way = (points[i + 1] - points[i]) / (points[i + 1] - points[i]).Length();
        const Vec2 along = way * half, side = Vec2{way.Y, -way.X} * half;
        const Vec2 start = i == 0 ? points[i] : points[i] + along;
        const Vec2 end = i + 2 == points.size() ? points[i + 1] : points[i + 1] - along;
        buffer.AddQuad(start + side, start - side, end + side, end - side, color);
        if (i == 0) {
            buffer.AddSector(points[i], way * -1, -engine::Pi / 2, engine::Pi / 2, half, color);
        } else if (before.Dot(way) > 0.999f) {
            const Vec2 a = points[i] - along, b = points[i] + along;
            buffer.AddQuad(a + side, a - side, b + side, b - side, color);
        } else {
            const bool isRightTurn = before.X * way.Y - before.Y * way.X <= 0;
            const Vec2 inner = points[i] - before * half + along;
            buffer.AddSector(inner, isRightTurn ? before : way * -1, 0, engine::Pi / 2, lineWidth, color);
        }
        before = way;
    }
    buffer.AddHead(points.back(), before, color);
}

}  // namespace

/// A crowded level whose arrows all move at once, as none ever does in play.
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
        arrows.back()->Color = gameplay::ArrowModel::DefaultColor;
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
    Buffer buffer;
    const auto computeAll = [&] {
        buffer.Positions.clear();
        buffer.Colors.clear();
        buffer.Indices.clear();
        for (const auto& corners : field) {
            AddArrow(buffer, corners, distance, gameplay::ArrowModel::DefaultColor);
        }
    };

    moveAll();
    computeAll();
    const engine::Mesh& mesh = *view.Get<engine::MeshView>()->Mesh;
    bool isSame = mesh.Indices == buffer.Indices && mesh.Positions.size() == buffer.Positions.size();
    for (std::size_t i = 0; isSame && i < buffer.Positions.size(); ++i) {
        isSame = (mesh.Positions[i] - buffer.Positions[i]).Length() < 1e-3f;
    }
    if (!isSame) throw std::logic_error("the board draws other triangles than the plain program");

    const double plain = SecondsOf(computeAll, 20), all = SecondsOf(moveAll, 20);
    Figure("board.triangles", static_cast<double>(mesh.Indices.size()) / 3, "triangles");
    Figure("board.plain", plain * 1e6, "us");
    Figure("board.all_move", all * 1e6, "us");
    Figure("board.all_move_to_plain", all / plain, "times");
    const auto moveOne = [&] {
        arrows[100]->IsDirty = true;
        view.OnLate(0);
    };
    Figure("board.one_moves", SecondsOf(moveOne, 20) * 1e6, "us");
    Figure("board.idle", SecondsOf([&] { view.OnLate(0); }, 1000) * 1e6, "us");
}

}  // namespace tools
