#include "engine/text/FontFile.h"

#include <ft2build.h>
#include <hb-ot.h>

#include <functional>
#include <mutex>
#include <stdexcept>

#include FT_FREETYPE_H

namespace engine {

namespace {

// Shapes are drawn at twice the field's size: the distances are then exact to a tenth of a pixel.
constexpr int ShapeSize = 2 * FontFile::FieldSize;
constexpr int ShapeSpread = 2 * FontFile::FieldSpread;
constexpr int UnitsPerSize = 1 << 16;  // of the shaper

float Share(int units) {
    return static_cast<float>(units) / UnitsPerSize;
}

}  // namespace

struct FontFile::Libraries {
    FT_Library FreeType = nullptr;
    FT_Face Face = nullptr;
    std::mutex Drawing;  // a face draws one glyph at a time
    hb_font_t* Shaper = nullptr;

    ~Libraries() {
        hb_font_destroy(Shaper);
        FT_Done_Face(Face);
        FT_Done_FreeType(FreeType);
    }
};

FontFile::FontFile(std::string bytes) : Id(std::hash<std::string>{}(bytes)), _bytes(std::move(bytes)), _libraries(std::make_unique<Libraries>()) {
    Libraries& all = *_libraries;
    if (FT_Init_FreeType(&all.FreeType) != 0 ||
        FT_New_Memory_Face(all.FreeType,
            reinterpret_cast<const FT_Byte*>(_bytes.data()),
            static_cast<FT_Long>(_bytes.size()),
            0,
            &all.Face) != 0 ||
        !FT_IS_SCALABLE(all.Face) || FT_Set_Pixel_Sizes(all.Face, 0, ShapeSize) != 0) {
        throw std::runtime_error("not a font with outlines");
    }
    hb_blob_t* blob = hb_blob_create(
        _bytes.data(), static_cast<unsigned>(_bytes.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* face = hb_face_create(blob, 0);
    all.Shaper = hb_font_create(face);
    hb_font_set_scale(all.Shaper, UnitsPerSize, UnitsPerSize);
    hb_font_make_immutable(all.Shaper);
    hb_face_destroy(face);
    hb_blob_destroy(blob);

    hb_font_extents_t extents{};
    hb_font_get_h_extents(all.Shaper, &extents);
    Ascent = Share(extents.ascender);
    Descent = -Share(extents.descender);
    LineGap = Share(extents.line_gap);
    CapHeight = InkOf(GlyphOf('H')).Height;
}

FontFile::~FontFile() = default;

std::uint32_t FontFile::GlyphOf(char32_t character) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(_libraries->Shaper, character, &glyph) ? glyph : 0;
}

Box FontFile::InkOf(std::uint32_t glyph) const {
    hb_glyph_extents_t ink{};
    hb_font_get_glyph_extents(_libraries->Shaper, glyph, &ink);
    return {Share(ink.x_bearing), Share(ink.y_bearing + ink.height), Share(ink.width), -Share(ink.height)};
}

hb_font_t* FontFile::Shaper() const {
    return _libraries->Shaper;
}

GlyphDrawing FontFile::Draw(std::uint32_t glyph) const {
    const std::lock_guard lock(_libraries->Drawing);
    const FT_Face face = _libraries->Face;
    if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0 ||
        FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) {
        return {};
    }
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    const int columns = static_cast<int>(bitmap.width), rows = static_cast<int>(bitmap.rows);
    if (columns == 0 || rows == 0) return {};

    const auto even = [](int length) { return length + length % 2; };
    GreyPicture shape(even(columns) + 2 * ShapeSpread, even(rows) + 2 * ShapeSpread);
    for (int y = 0; y < rows; ++y) {
        const unsigned char* row = bitmap.buffer + y * bitmap.pitch;
        std::copy(row, row + columns, &shape.At(ShapeSpread, ShapeSpread + y));
    }
    const auto share = [](int pixels) { return static_cast<float>(pixels) / ShapeSize; };
    const int left = face->glyph->bitmap_left - ShapeSpread;
    const int top = face->glyph->bitmap_top + ShapeSpread;
    return {DistanceFieldOf(shape, FieldSpread),
        {share(left), share(top - shape.Height), share(shape.Width), share(shape.Height)}};
}

}  // namespace engine
