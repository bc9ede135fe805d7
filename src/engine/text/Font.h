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

/// The content of a font asset: `<FontChain files="fonts/A.ttf; fonts/B.ttf" bold="fonts/bold"/>`. If a file
/// is damaged, that is reported and the game's other fonts replace it.
struct FontChain {
    void Fields(Visitor& visit);

    std::vector<std::string> Files;
    std::string Bold;  // the name of another font asset, for <b>
};

/// A glyph in its line. Lengths are multiples of the font size.
struct ShapedGlyph {
    const FontFile* File = nullptr;
    std::uint32_t Glyph = 0;    // 0 if no file of the font has the character
    std::size_t Character = 0;  // the index of its character, or of the first if it shows several
    float Advance = 0;
    Vec2 Offset;
    std::uint8_t Level = 0;  // how deeply it is nested in text of other directions: see `LevelsOf`
};

/// A font made of several files. Each character comes from the first file that has it. The first file also
/// sets the height of lines. A file is read only when the files before it lack a character, since the largest
/// ones are rarely needed.
class Font {
public:
    using Files = std::vector<std::shared_ptr<const FontFile>>;
    /// A function that reads the next files of the font. It returns none after the last one.
    using Reader = std::function<Files()>;
    Font(Reader read, std::shared_ptr<const Font> bold);
    explicit Font(std::shared_ptr<const FontFile> only);

    const FontFile& Main() const;
    /// The font for <b>. Without one, this font itself.
    const Font& Bold() const { return _bold ? *_bold : *this; }
    /// The width that a character takes in a line of this font size.
    float Advance(char32_t character, float size) const;
    bool Has(char32_t character) const;

    /// Turns text into glyphs, in reading order. Letters are joined if their script needs it, and marks are
    /// placed on their letters. With `hasEvenDigits`, all digits have the same width. `levels` come from
    /// `LevelsOf`; without them, all text runs from left to right.
    std::vector<ShapedGlyph> Shape(
        std::u32string_view text, bool hasEvenDigits, std::span<const std::uint8_t> levels = {}) const;

private:
    // The index of the first font file that has this character. If none has it, the number of files.
    std::size_t FileFor(char32_t character) const;

    void ReadOn() const;

    mutable Files _files;
    mutable Reader _read;
    std::shared_ptr<const Font> _bold;
};

/// Adds the loaders for fonts: for chains, and for single .ttf and .otf files.
void StartFonts();

}  // namespace engine
