#include "tools/levels/ContactSheet.h"

#include "engine/base/Format.h"
#include "gameplay/board/ReleaseRules.h"
#include "tools/levels/Measures.h"
#include "tools/levels/Picture.h"

#include <algorithm>
#include <cmath>

namespace tools {

namespace {

using engine::Vec2;

// In distances between dots.
constexpr float LineWidth = 0.16f, HeadSize = 0.42f;
constexpr std::uint8_t Ink = 20, Pale = 140;

void DrawLevel(Picture& picture, const gameplay::LevelData& level, Vec2 corner, float unit) {
    const gameplay::ReleaseRules field(level);
    const auto at = [&](gameplay::GridIndex dot) { return corner + Vec2{dot.X + 0.5f, dot.Y + 0.5f} * unit; };
    for (int i = 0; i < field.ArrowCount(); ++i) {
        const auto dots = field.Dots(i);
        for (std::size_t k = 1; k < dots.size(); ++k) {
            picture.Line(at(dots[k - 1]), at(dots[k]), LineWidth * unit, Ink);
        }
        if (dots.empty()) continue;
        const gameplay::GridIndex step = field.HeadDirection(i);
        const Vec2 ahead{static_cast<float>(step.X), static_cast<float>(step.Y)};
        const Vec2 aside{-ahead.Y, ahead.X};
        const Vec2 tip = at(dots.back()) + ahead * (HeadSize * 0.6f * unit),
                   base = tip - ahead * (HeadSize * unit);
        const Vec2 half = aside * (HeadSize / 2 * unit);
        picture.Triangle(tip, base + half, base - half, Ink);
    }
}

}  // namespace

std::string DrawContactSheet(std::span<const gameplay::LevelData> levels) {
    constexpr int margin = 12, title = 22, cellWidth = 224;
    const int count = static_cast<int>(levels.size());
    const int columns = std::clamp(count, 1, 7);
    const int rows = std::max(1, (count + columns - 1) / columns);
    const int cellHeight = cellWidth * 7 / 5 + title;
    Picture picture(columns * cellWidth, rows * cellHeight);
    for (int i = 0; i < count; ++i) {
        const gameplay::LevelData& level = levels[i];
        const Vec2 cell{
            static_cast<float>(i % columns * cellWidth), static_cast<float>(i / columns * cellHeight)};
        const Vec2 room{
            static_cast<float>(cellWidth - 2 * margin), static_cast<float>(cellHeight - title - 2 * margin)};
        const float unit = std::min({room.X / level.FieldWidth, room.Y / level.FieldHeight, room.X / 8});
        const Vec2 size{level.FieldWidth * unit, level.FieldHeight * unit};
        DrawLevel(picture, level, cell + Vec2{margin, margin + title} + (room - size) / 2, unit);
        picture.Text(cell + Vec2{margin, margin / 2}, std::to_string(level.Id), 13, Ink);
        const std::string difficulty = engine::Format("{0:0.0}", Measure(level).Difficulty);
        picture.Text(cell + Vec2{cellWidth * 0.6f, margin / 2}, difficulty, 10, Pale);
    }
    return picture.ToPng();
}

}  // namespace tools
