#pragma once

#include "engine/base/Math.h"
#include "engine/text/DistanceField.h"

#include <cstdint>
#include <string>

struct hb_font_t;

namespace engine {

/// A drawn glyph, ready for the atlas, and where it lies around its origin in shares of the font size.
struct GlyphDrawing {
    GreyPicture Field;  // empty for spaces
    Box Place;
};

/// One font file. All measures are shares of the font size. May be used from any thread.
class FontFile {
public:
    static constexpr int FieldSize = 48;  // pixels of a glyph's field for the font size
    static constexpr int FieldSpread = 8;

    /// Throws std::runtime_error when the bytes are no font.
    explicit FontFile(std::string bytes);
    ~FontFile();
    FontFile(const FontFile&) = delete;
    FontFile& operator=(const FontFile&) = delete;

    const std::uint64_t Id;  // the same for the same bytes: a font that comes back finds its glyphs drawn
    float Ascent = 0;        // above the baseline
    float Descent = 0;       // below it, positive
    float LineGap = 0;       // between the lines that the font itself would make
    float CapHeight = 0;

    std::uint32_t GlyphOf(char32_t character) const;  // 0: it has none
    Box InkOf(std::uint32_t glyph) const;
    /// Or reads what an earlier start has drawn.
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
