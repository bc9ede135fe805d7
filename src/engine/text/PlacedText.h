#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <vector>

namespace engine {

class FontFile;

/// Characters count without markup. Lines follow one another without gaps: the space or line break at an end
/// belongs to the line, but not to its width.
struct TextLine {
    std::size_t First = 0;
    std::size_t Count = 0;
    float Width = 0;
    float Height = 0;
};

struct TextMeasure {
    std::vector<TextLine> Lines;
    Vec2 Size;
};

struct PlacedGlyph {
    const FontFile* File = nullptr;
    std::uint32_t Glyph = 0;
    std::size_t Character = 0;
    std::uint32_t Look = 0;
    float Size = 0;
    Vec2 Origin;                // on the baseline
    float Left = 0, Right = 0;  // the room it takes in its line
    bool IsFromRight = false;   // read from there
};

struct PlacedLine : TextLine {
    float Left = 0;
    float Top = 0;
    std::size_t ShownEnd = 0;  // behind it there are only spaces
    std::size_t FirstGlyph = 0;
    std::size_t GlyphCount = 0;
};

struct PlacedText {
    std::vector<PlacedLine> Lines;
    std::vector<PlacedGlyph> Glyphs;
    engine::Box Ink;  // around all that is drawn
    float Size = 0;   // the one that was chosen
    float SpaceWidth = 0;
    bool IsFromRight = false;  // lines begin at the right

    /// Where a caret before that character stands: a line's height, without width.
    Box CaretAt(std::size_t character) const;
    /// The character before which a caret near that point stands.
    std::size_t CharacterAt(Vec2 point) const;
};

}  // namespace engine
