#include "engine/text/FontFile.h"

#include "engine/base/Format.h"
#include "engine/run/Derived.h"

#include <hb-ot.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string_view>
#include <utility>

namespace engine {

namespace {

// Limits against broken fonts. No usual glyph comes near them.
constexpr float LargestGlyph = 4;  // in font sizes
constexpr std::size_t MostOutlinePieces = 1000;
constexpr float LongestOutline = 60;  // in font sizes; drawing takes this length times the number of pieces

/// Turns a glyph of a font into an outline. Its lengths are pixels of the glyph's distance field.
class OutlineTaker {
public:
    OutlineTaker() : _functions(hb_draw_funcs_create(), &hb_draw_funcs_destroy) {
        hb_draw_funcs_t* all = _functions.get();
        hb_draw_funcs_set_move_to_func(
            all,
            [](auto*, void* to, auto*, float x, float y, void*) { Get(to).MoveTo(Pixels(x, y)); },
            nullptr,
            nullptr);
        hb_draw_funcs_set_line_to_func(
            all,
            [](auto*, void* to, auto*, float x, float y, void*) { Get(to).LineTo(Pixels(x, y)); },
            nullptr,
            nullptr);
        hb_draw_funcs_set_quadratic_to_func(
            all,
            [](auto*, void* to, auto*, float x1, float y1, float x, float y, void*) {
                Get(to).CurveTo(Pixels(x1, y1), Pixels(x, y));
            },
            nullptr,
            nullptr);
        hb_draw_funcs_set_cubic_to_func(
            all,
            [](auto*, void* to, auto*, float x1, float y1, float x2, float y2, float x, float y, void*) {
                Get(to).CurveTo(Pixels(x1, y1), Pixels(x2, y2), Pixels(x, y));
            },
            nullptr,
            nullptr);
        hb_draw_funcs_make_immutable(all);
    }

    Outline Take(hb_font_t* font, std::uint32_t glyph) const {
        Outline outline;
#if HB_VERSION_ATLEAST(7, 0, 0)
        hb_font_draw_glyph(font, glyph, _functions.get(), &outline);
#else
        hb_font_get_glyph_shape(font, glyph, _functions.get(), &outline);
#endif
        outline.Close();
        return outline;
    }

private:
    static Outline& Get(void* outline) {
        return *static_cast<Outline*>(outline);
    }
    static Vec2 Pixels(float x, float y) {
        return Vec2{x, y} * (FontFile::Share(1) * FontFile::FieldSize);
    }

    std::unique_ptr<hb_draw_funcs_t, decltype(&hb_draw_funcs_destroy)> _functions;
};

float LengthOf(const Outline& outline) {
    float length = 0;
    for (const Outline::Piece& piece : outline.Pieces()) length += (piece.To - piece.From).Length();
    return length;
}

/// The head of a glyph's drawing in the cache. The pixels of the drawing follow it.
struct LetterHead {
    Box Place;
    std::int32_t Width, Height;
};

std::string PackLetter(const GlyphDrawing& drawing) {
    const LetterHead head{drawing.Place, drawing.Field.Width, drawing.Field.Height};
    std::string bytes(reinterpret_cast<const char*>(&head), sizeof head);
    return bytes.append(drawing.Field.Pixels.begin(), drawing.Field.Pixels.end());
}

std::optional<GlyphDrawing> UnpackLetter(std::string_view bytes) {
    LetterHead head{};
    if (bytes.size() < sizeof head) return std::nullopt;
    std::memcpy(&head, bytes.data(), sizeof head);
    bytes.remove_prefix(sizeof head);
    constexpr int largest = static_cast<int>(LargestGlyph + 1) * FontFile::FieldSize;
    const auto isSide = [](int side) { return side > 0 && side <= largest; };
    if (!isSide(head.Width) || !isSide(head.Height)) return std::nullopt;
    GlyphDrawing drawing{GrayPicture(head.Width, head.Height), head.Place};
    if (bytes.size() != drawing.Field.Pixels.size()) return std::nullopt;
    std::ranges::copy(bytes, drawing.Field.Pixels.begin());
    return drawing;
}

/// Whether the font file contains all tables that it lists. Some are missing if the file was cut short.
bool HasAllTables(hb_face_t* face) {
    std::array<hb_tag_t, 64> tags{};
    auto count = static_cast<unsigned>(tags.size());
    hb_face_get_table_tags(face, 0, &count, tags.data());
    return count > 0 && std::all_of(tags.begin(), tags.begin() + count, [face](hb_tag_t tag) {
        hb_blob_t* table = hb_face_reference_table(face, tag);
        const bool isThere = hb_blob_get_length(table) > 0;
        hb_blob_destroy(table);
        return isThere;
    });
}

}  // namespace

FontFile::FontFile(std::string bytes) : Id(std::hash<std::string>{}(bytes)), _bytes(std::move(bytes)) {
    hb_blob_t* blob = hb_blob_create(
        _bytes.data(), static_cast<unsigned>(_bytes.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* face = hb_face_create(blob, 0);
    hb_blob_destroy(blob);
    const bool isFont = hb_face_get_glyph_count(face) > 0 && HasAllTables(face);
    if (isFont) {
        _shaper = hb_font_create(face);
        hb_font_set_scale(_shaper, UnitsPerSize, UnitsPerSize);
        hb_font_make_immutable(_shaper);
    }
    hb_face_destroy(face);
    if (!isFont) throw std::runtime_error("this is no font");

    hb_font_extents_t extents{};
    hb_font_get_h_extents(_shaper, &extents);
    Ascent = Share(extents.ascender);
    Descent = -Share(extents.descender);
    LineGap = Share(extents.line_gap);
    CapHeight = InkOf(GlyphOf('H')).Height;
}

FontFile::~FontFile() {
    hb_font_destroy(_shaper);
}

std::uint32_t FontFile::GlyphOf(char32_t character) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(_shaper, character, &glyph) ? glyph : 0;
}

Box FontFile::InkOf(std::uint32_t glyph) const {
    hb_glyph_extents_t ink{};
    hb_font_get_glyph_extents(_shaper, glyph, &ink);
    return {Share(ink.x_bearing), Share(ink.y_bearing + ink.height), Share(ink.width), -Share(ink.height)};
}

GlyphDrawing FontFile::Draw(std::uint32_t glyph) const {
    const std::string name = Format("letter {0} {1}", Id, glyph);
    if (const auto kept = Derived().Find(name)) {
        if (auto drawing = UnpackLetter(*kept)) return std::move(*drawing);
    }
    GlyphDrawing drawing = DrawAnew(glyph);
    if (!drawing.Field.Pixels.empty()) Derived().Keep(name, PackLetter(drawing));
    return drawing;
}

GlyphDrawing FontFile::DrawAnew(std::uint32_t glyph) const {
    static const OutlineTaker taker;
    const Outline outline = taker.Take(_shaper, glyph);
    const Box ink = outline.Bounds();
    if (outline.Pieces().empty() || outline.Pieces().size() > MostOutlinePieces ||
        LengthOf(outline) > LongestOutline * FieldSize || ink.Width > LargestGlyph * FieldSize ||
        ink.Height > LargestGlyph * FieldSize) {
        return {};
    }
    const Vec2 min{std::floor(ink.X) - FieldSpread, std::floor(ink.Y) - FieldSpread};
    const Vec2 max{std::ceil(ink.Max().X) + FieldSpread, std::ceil(ink.Max().Y) + FieldSpread};
    const Box box = Box::FromMinMax(min, max);
    return {DistanceFieldOf(outline, box, FieldSpread), {min / FieldSize, box.Size() / FieldSize}};
}

}  // namespace engine
