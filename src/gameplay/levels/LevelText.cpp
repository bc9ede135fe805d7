#include "gameplay/levels/LevelText.h"

#include "engine/base/Format.h"
#include "engine/base/Utf8.h"
#include "engine/data/ValueText.h"
#include "gameplay/board/ReleaseRules.h"

#include <algorithm>
#include <array>
#include <bit>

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

constexpr const Stroke* Blank = &Strokes[0];

const Stroke* StrokeOf(int sides, bool isHead = false) {
    return std::ranges::find_if(
        Strokes, [&](const Stroke& each) { return each.Sides == sides && each.IsHead == isHead; });
}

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

/// The signs of a drawing, row by row: dots at even places, and the lines between them.
struct Drawing {
    std::vector<std::vector<const Stroke*>> Rows;

    const Stroke& At(int place, int row) const {
        const bool isInside =
            row >= 0 && row < std::ssize(Rows) && place >= 0 && place < std::ssize(Rows[row]);
        return isInside ? *Rows[row][place] : *Blank;
    }
};

Drawing Draw(const LevelData& level) {
    const ReleaseRules field(level);
    Drawing drawing;
    drawing.Rows.assign(field.Height(), std::vector<const Stroke*>(2 * field.Width(), Blank));
    for (int i = 0; i < field.ArrowCount(); ++i) {
        const auto dots = field.Dots(i);
        for (std::size_t k = 0; k < dots.size(); ++k) {
            int sides = 0;
            if (k > 0) sides |= SideTowards(dots[k], dots[k - 1]);
            const bool isHead = k + 1 == dots.size();
            if (!isHead) sides |= SideTowards(dots[k], dots[k + 1]);
            const auto sign = drawing.Rows[dots[k].Y].begin() + 2 * dots[k].X;
            sign[0] = StrokeOf(sides, isHead);
            if (sides & Right) sign[1] = StrokeOf(Left | Right);
        }
    }
    return drawing;
}

/// The place of a dot as words for a person, who counts from 1.
std::string PlaceOf(GridIndex dot) {
    return engine::Format("column {0}, row {1}", dot.X + 1, dot.Y + 1);
}

engine::Result<Drawing> ReadSigns(std::string_view text) {
    Drawing drawing;
    while (!text.empty()) {
        std::string_view line = engine::TakeUntil('\n', text);
        // Some editors leave blanks at the ends of lines, and empty lines below the last one.
        line = line.substr(0, line.find_last_not_of(" \r") + 1);
        auto& row = drawing.Rows.emplace_back();
        while (!line.empty()) {
            const auto sign = std::ranges::find_if(
                Strokes, [&](const Stroke& each) { return line.starts_with(each.Text); });
            if (sign == Strokes.end()) {
                const GridIndex dot{
                    static_cast<int>(row.size() / 2), static_cast<int>(drawing.Rows.size()) - 1};
                return engine::Fail(engine::Format("{0}: drawings have only {1}",
                    PlaceOf(dot),
                    engine::Join(std::span(Strokes).subspan(1), "", &Stroke::Text)));
            }
            row.push_back(&*sign);
            line.remove_prefix(std::string_view(sign->Text).size());
        }
    }
    while (!drawing.Rows.empty() && drawing.Rows.back().empty()) drawing.Rows.pop_back();
    return drawing;
}

/// Compares the drawn signs with the arrows that were read from them. Names the first sign that belongs to no
/// arrow, or that an arrow lacks.
std::string FindLeftover(const Drawing& drawing, const LevelData& level) {
    const Drawing arrows = Draw(level);
    for (int row = 0; row < level.FieldHeight; ++row) {
        for (int place = 0; place < 2 * level.FieldWidth; ++place) {
            const Stroke &drawn = drawing.At(place, row), &needed = arrows.At(place, row);
            if (&drawn == &needed) continue;
            const std::string at = PlaceOf({place / 2, row});
            if (&drawn == Blank) return "a line has a gap behind " + at;
            return engine::Format(
                place % 2 == 0 ? "the {0} at {1} is no part of an arrow, which has one tail and one head"
                               : "the {0} behind {1} joins nothing: every second sign is a dot",
                drawn.Text,
                at);
        }
    }
    return {};
}

}  // namespace

std::string ToText(const LevelData& level) {
    std::string text(engine::NameOf<LevelDifficulty>(level.Difficulty));
    for (const auto& row : Draw(level).Rows) {
        const std::string line = engine::Join(row, "", [](const Stroke* sign) { return sign->Text; });
        text += '\n' + line.substr(0, line.find_last_not_of(' ') + 1);
    }
    return text + '\n';
}

engine::Result<LevelData> ReadLevelText(std::string_view text) {
    if (const auto fault = engine::FaultOfEncoding(text); !fault.empty())
        return engine::Fail(std::string(fault));
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";  // some editors begin with it
    if (text.starts_with(byteOrderMark)) text.remove_prefix(byteOrderMark.size());
    const auto difficulty = engine::FromName<LevelDifficulty>(engine::Trim(engine::TakeUntil('\n', text)));
    if (!difficulty) {
        return engine::Fail(
            "the first line isn't a difficulty: " +
            engine::Join(engine::NamesOf<LevelDifficulty>(), ", ", &engine::Named<LevelDifficulty>::Name));
    }
    const auto drawing = ReadSigns(text);
    if (!drawing) return engine::Fail(drawing.Fault());

    LevelData level;
    level.Difficulty = *difficulty;
    level.FieldHeight = static_cast<std::int32_t>(drawing->Rows.size());
    for (const auto& row : drawing->Rows) {
        level.FieldWidth = std::max(level.FieldWidth, static_cast<std::int32_t>((row.size() + 1) / 2));
    }
    for (int y = 0; y < level.FieldHeight; ++y) {
        for (int x = 0; x < level.FieldWidth; ++x) {
            const Stroke& tail = drawing->At(2 * x, y);
            if (tail.IsHead || std::popcount(static_cast<unsigned>(tail.Sides)) != 1) continue;
            ArrowData arrow{.Positions = {x + 1, y + 1}};
            GridIndex dot{x, y};
            for (int side = tail.Sides; side != 0;) {
                dot = dot + StepOf(side);
                const int back = side == Up || side == Right ? side << 2 : side >> 2;
                const Stroke& sign = drawing->At(2 * dot.X, dot.Y);
                if (!(sign.Sides & back)) return engine::Fail("a line breaks off at " + PlaceOf(dot));
                const int next = sign.Sides & ~back;
                if (next != side) arrow.Positions.insert(arrow.Positions.end(), {dot.X + 1, dot.Y + 1});
                if (next == 0 && !sign.IsHead)
                    return engine::Fail("a line has a second tail at " + PlaceOf(dot));
                side = next;
            }
            level.Arrows.push_back(std::move(arrow));
        }
    }
    if (const std::string fault = FindLeftover(*drawing, level); !fault.empty()) return engine::Fail(fault);
    return level;
}

}  // namespace gameplay
