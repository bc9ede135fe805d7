#pragma once

#include "engine/assets/Assets.h"
#include "engine/text/FontFile.h"

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// What a font asset is made of: `<FontChain files="fonts/A.ttf; fonts/B.ttf" bold="fonts/bold"/>`. A damaged
/// file is reported, and the game's other fonts stand in for it.
struct FontChain {
    void Fields(Visitor& visit);

    std::vector<std::string> Files;
    std::string Bold;  // another font asset, for <b>
};

/// A glyph in its line. Lengths are shares of the font size.
struct ShapedGlyph {
    const FontFile* File = nullptr;
    std::uint32_t Glyph = 0;    // 0: no file of the chain has the character
    std::size_t Character = 0;  // the first one that it shows
    float Advance = 0;
    Vec2 Offset;
    std::uint8_t Level = 0;  // see LevelsOf
};

/// A chain of files: a character comes from the first that has it. The first file gives the measures of a
/// line. Each is read when those before it lack a character: the largest serve few players, and a label that
/// isn't seen needs none.
class Font {
public:
    using Files = std::vector<std::shared_ptr<const FontFile>>;
    /// Each call reads on; none: that was all.
    using Reader = std::function<Files()>;
    Font(Reader read, std::shared_ptr<const Font> bold);
    explicit Font(std::shared_ptr<const FontFile> only);

    const FontFile& Main() const;
    /// The font for <b>; itself when there is none.
    const Font& Bold() const { return _bold ? *_bold : *this; }
    /// How far the next character stands from this one, in units of the size.
    float Advance(char32_t character, float size) const;

    /// Glyphs in reading order, joined where their script wants it. Marks sit on their letters. Even digits
    /// are all equally wide. The levels are those of `LevelsOf`; none: all runs from the left.
    std::vector<ShapedGlyph> Shape(
        std::u32string_view text, bool hasEvenDigits, std::span<const std::uint8_t> levels = {}) const;

    /// Draws the text's glyphs ahead on a worker, so that showing it later costs nothing.
    void Prepare(std::string_view text) const;

private:
    std::size_t FileFor(char32_t character) const;  // their number when none has it

    void ReadOn() const;

    mutable Files _files;
    mutable Reader _read;
    std::shared_ptr<const Font> _bold;
};

/// Teaches the asset cache fonts: names of chains, or of single .ttf and .otf files.
void StartFonts();

}  // namespace engine
