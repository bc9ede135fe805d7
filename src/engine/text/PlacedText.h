#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <vector>

namespace engine {

class FontFile;

/// A line as a range of characters, without markup. Lines follow one another without gaps: a line includes
/// its last space or line break, but its width doesn't.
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
    Vec2 Origin;                // the glyph's own origin, on the baseline of its line
    float Left = 0, Right = 0;  // the room that the glyph takes in its line
    bool IsFromRight = false;   // the glyph belongs to text that runs from right to left
};

struct PlacedLine : TextLine {
    float Left = 0;
    float Top = 0;
    std::size_t ShownEnd = 0;  // from this character on, the line has only spaces
    std::size_t FirstGlyph = 0;
    std::size_t GlyphCount = 0;
    bool IsShortened = false;  // the text goes on, but there is no room for it
};

struct PlacedText {
    std::vector<PlacedLine> Lines;
    std::vector<PlacedGlyph> Glyphs;
    engine::Box Ink;  // the box around all that is drawn
    float Size = 0;   // the font size, which `AutoSize` may have chosen
    float SpaceWidth = 0;
    bool IsFromRight = false;  // lines begin at the right

    /// The place of a caret before this character. It is as high as the line and has no width.
    Box CaretAt(std::size_t character) const;
    /// The character before which the caret is nearest to the point.
    std::size_t CharacterAt(Vec2 point) const;
};

}  // namespace engine
