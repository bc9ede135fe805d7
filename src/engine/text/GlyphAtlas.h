#pragma once

#include "engine/text/FontFile.h"

#include <cstdint>
#include <map>
#include <memory>

namespace engine {

class Texture;

struct GlyphKey {
    std::uint64_t File = 0;
    std::uint32_t Glyph = 0;
    auto operator<=>(const GlyphKey&) const = default;
};

/// The glyphs of all fonts in one texture, so that texts of any font and size are drawn together. It grows
/// when it is full, and is emptied when it can't grow any more. Both change the places of glyphs and the
/// `Version`, so compare that before using places again.
class GlyphAtlas final {
public:
    GlyphAtlas();

    struct Entry {
        Box Place;    // the box around the glyph's origin, in font sizes; empty for spaces
        Box Picture;  // the glyph's part of the texture, 0..1
    };
    /// Returns the place of a glyph. Draws it if it isn't there yet.
    Entry Get(const FontFile& file, std::uint32_t glyph);
    bool Has(GlyphKey key) const { return _slots.contains(key); }
    void Add(GlyphKey key, const GlyphDrawing& drawing);

    std::uint32_t Version() const { return _version; }
    const std::shared_ptr<Texture>& Picture() const { return _texture; }

private:
    struct Slot {
        Box Place;
        Box Pixels;
    };
    void MakeRoom(int width, int height);
    void MakeTexture(int height);
    void Clear();

    std::map<GlyphKey, Slot> _slots;
    // A copy of the texture's rows that have glyphs. It fills the larger texture when the atlas grows,
    // because drawing all glyphs again would take too long.
    GrayPicture _pixels;
    std::shared_ptr<Texture> _texture;
    std::uint32_t _version = 1;
    // Glyphs are placed in rows. Each row is as high as its highest glyph.
    int _rowX = 0, _rowY = 0, _rowHeight = 0;
};

GlyphAtlas& Glyphs();

}  // namespace engine
