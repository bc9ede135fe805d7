#pragma once

#include "engine/base/Ref.h"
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

/// The glyphs of all fonts in one picture, so that texts of any font and size can be drawn together.
/// It grows when it is full, and starts anew when it can't grow any more. Both move what is in it:
/// whoever keeps places compares `Version`.
class GlyphAtlas final : public Tracked {
public:
    GlyphAtlas();
    ~GlyphAtlas() override;

    struct Entry {
        Box Place;    // around the glyph's origin, in shares of the font size; empty for spaces
        Box Picture;  // its part of the texture, 0..1
    };
    /// Draws the glyph if it isn't there yet.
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
    // All rows that are in use, for the larger picture when it grows: to draw each glyph anew takes too long.
    GreyPicture _pixels;
    std::shared_ptr<Texture> _texture;
    std::uint32_t _version = 1;
    // Glyphs stand in rows, each as high as its highest one.
    int _rowX = 0, _rowY = 0, _rowHeight = 0;
};

GlyphAtlas& Glyphs();

}  // namespace engine
