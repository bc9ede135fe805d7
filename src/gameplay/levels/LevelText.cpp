#include "gameplay/levels/LevelText.h"

#include "engine/base/Format.h"
#include "engine/data/ValueText.h"
#include "gameplay/board/ReleaseRules.h"

#include <algorithm>
#include <array>
#include <bit>
#include <sstream>

namespace gameplay {

namespace {

enum Side { Up = 1, Right = 2, Down = 4, Left = 8 };
constexpr std::array<GridIndex, 4> SideSteps{{{0, -1}, {1, 0}, {0, 1}, {-1, 0}}};

/// The sign for a dot, by the sides to which its line continues.
struct Stroke {
    const char* Text;
    int Sides;
    bool IsHead = false;
};
constexpr std::array Strokes{
    Stroke{" ", 0},
    Stroke{"╵", Up},
    Stroke{"╶", Right},
    Stroke{"╷", Down},
    Stroke{"╴", Left},
    Stroke{"│", Up | Down},
    Stroke{"─", Left | Right},
    Stroke{"└", Up | Right},
    Stroke{"┌", Down | Right},
    Stroke{"┐", Down | Left},
    Stroke{"┘", Up | Left},
    Stroke{"▲", Down, true},
    Stroke{"▼", Up, true},
    Stroke{"◀", Right, true},
    Stroke{"▶", Left, true},
};

int SideTowards(GridIndex from, GridIndex to) {
    for (int i = 0; i < 4; ++i) {
        if (from + SideSteps[i] == to) return 1 << i;
    }
    return 0;
}

GridIndex StepOf(int side) {
    int i = 0;
    while (side >> i != 1) ++i;
    return SideSteps[i];
}

/// Editors leave blanks at the end of a line.
std::string_view WithoutEnd(std::string_view line) {
    return line.substr(0, line.find_last_not_of(' ') + 1);
}

using Drawing = std::vector<std::vector<const Stroke*>>;

engine::Result<Drawing> ReadSigns(std::string_view text) {
    Drawing rows;
    while (!text.empty()) {
        std::string_view line = WithoutEnd(engine::TakeUntil('\n', text));
        auto& row = rows.emplace_back();
        for (bool isDot = true; !line.empty(); isDot = !isDot) {
            const auto sign = std::find_if(Strokes.begin(), Strokes.end(), [&](const Stroke& each) {
                return line.starts_with(each.Text);
            });
            if (sign == Strokes.end()) {
                std::string known;
                for (const Stroke& each : Strokes) known += each.Sides ? each.Text : "";
                return engine::Fail(engine::Format("row {0}: drawings have only {1}", rows.size(), known));
            }
            if (isDot) row.push_back(&*sign);
            line.remove_prefix(std::string_view(sign->Text).size());
        }
    }
    return rows;
}

}  // namespace

std::string ToText(const LevelData& level) {
    const ReleaseRules field(level);
    std::vector<std::vector<const Stroke*>> rows(
        field.Height(), std::vector<const Stroke*>(field.Width(), &Strokes[0]));
    for (int i = 0; i < field.ArrowCount(); ++i) {
        const auto dots = field.Dots(i);
        for (std::size_t k = 0; k < dots.size(); ++k) {
            int sides = 0;
            if (k > 0) sides |= SideTowards(dots[k], dots[k - 1]);
            const bool isHead = k + 1 == dots.size();
            if (!isHead) sides |= SideTowards(dots[k], dots[k + 1]);
            for (const Stroke& sign : Strokes) {
                if (sign.Sides == sides && sign.IsHead == isHead) rows[dots[k].Y][dots[k].X] = &sign;
            }
        }
    }
    std::string text(engine::NameOf<LevelDifficulty>(level.Difficulty));
    for (const auto& row : rows) {
        std::string line;
        for (const Stroke* sign : row) {
            line += sign->Text;
            line += sign->Sides & Right ? "─" : " ";
        }
        text += '\n';
        text += WithoutEnd(line);
    }
    return text + '\n';
}

engine::Result<LevelData> ReadLevelText(std::string_view text) {
    std::string_view drawing = text;
    const auto difficulty = engine::FromName<LevelDifficulty>(engine::TakeUntil('\n', drawing));
    if (!difficulty) return engine::Fail("the first line isn't a difficulty");
    auto signs = ReadSigns(drawing);
    if (!signs) return engine::Fail(signs.Fault());

    const Drawing& rows = *signs;
    const auto at = [&](GridIndex dot) -> const Stroke& {
        const bool isInside = dot.Y >= 0 && dot.Y < static_cast<int>(rows.size()) && dot.X >= 0 &&
                              dot.X < static_cast<int>(rows[dot.Y].size());
        return isInside ? *rows[dot.Y][dot.X] : Strokes[0];
    };
    LevelData level;
    level.Difficulty = *difficulty;
    level.FieldHeight = static_cast<std::int32_t>(rows.size());
    for (const auto& row : rows) {
        level.FieldWidth = std::max(level.FieldWidth, static_cast<std::int32_t>(row.size()));
    }
    for (int y = 0; y < level.FieldHeight; ++y) {
        for (int x = 0; x < level.FieldWidth; ++x) {
            const Stroke& tail = at({x, y});
            if (tail.IsHead || std::popcount(static_cast<unsigned>(tail.Sides)) != 1) continue;
            ArrowData arrow{.Positions = {x + 1, y + 1}};
            GridIndex dot{x, y};
            for (int side = tail.Sides; side != 0;) {
                dot = dot + StepOf(side);
                const int back = side == Up || side == Right ? side << 2 : side >> 2;
                const Stroke& sign = at(dot);
                if (!(sign.Sides & back)) {
                    return engine::Fail(
                        engine::Format("a line breaks off at column {0}, row {1}", dot.X + 1, dot.Y + 1));
                }
                const int next = sign.Sides & ~back;
                if (next != side) arrow.Positions.insert(arrow.Positions.end(), {dot.X + 1, dot.Y + 1});
                if (next == 0 && !sign.IsHead) {
                    return engine::Fail(engine::Format(
                        "a line has a second tail at column {0}, row {1}", dot.X + 1, dot.Y + 1));
                }
                side = next;
            }
            level.Arrows.push_back(std::move(arrow));
        }
    }
    // What a line between two dots or a head without a tail would say, no arrow says.
    std::istringstream given{std::string(text)}, drawn(ToText(level));
    std::string line, arrows;
    for (int row = 0; std::getline(drawn, arrows); ++row) {
        std::getline(given, line);
        if (WithoutEnd(line) != arrows)
            return engine::Fail(engine::Format("row {0} differs from its arrows: {1}", row, arrows));
    }
    return level;
}

}  // namespace gameplay
