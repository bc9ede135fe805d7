#pragma once

#include "engine/base/Math.h"
#include "engine/text/DistanceField.h"

#include <cstdint>
#include <string>

struct hb_font_t;

namespace engine {

/// A drawn glyph for the atlas, with its box around the glyph's origin in font sizes.
struct GlyphDrawing {
    GrayPicture Field;  // empty for spaces
    Box Place;
};

/// One font file. All measures are multiples of the font size. For any thread.
class FontFile {
public:
    static constexpr int FieldSize = 48;  // the pixels of a distance field for one font size
    static constexpr int FieldSpread = 8;

    /// Reads a font. Throws `std::runtime_error` if the bytes aren't one.
    explicit FontFile(std::string bytes);
    ~FontFile();
    FontFile(const FontFile&) = delete;
    FontFile& operator=(const FontFile&) = delete;

    // Identifies the font in the atlas. Depends only on the bytes, so a font that is loaded again finds its
    // glyphs.
    const std::uint64_t Id;
    float Ascent = 0;   // how far letters reach above the baseline
    float Descent = 0;  // how far letters reach below the baseline; a positive number
    float LineGap = 0;  // the space that the font wants between lines
    float CapHeight = 0;

    std::uint32_t GlyphOf(char32_t character) const;  // 0 if the file doesn't have it
    Box InkOf(std::uint32_t glyph) const;
    /// Draws a glyph, or reads the drawing that an earlier start has stored.
    GlyphDrawing Draw(std::uint32_t glyph) const;
    hb_font_t* Shaper() const { return _shaper; }
    static float Share(int shaperUnits) { return static_cast<float>(shaperUnits) / UnitsPerSize; }

private:
    GlyphDrawing DrawAnew(std::uint32_t glyph) const;

    static constexpr int UnitsPerSize = 1 << 16;
    const std::string _bytes;
    hb_font_t* _shaper = nullptr;
};

}  // namespace engine
