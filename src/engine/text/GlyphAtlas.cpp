#include "engine/text/GlyphAtlas.h"

#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/draw/Texture.h"

#include <algorithm>

namespace engine {

namespace {

constexpr int Side = 2048;  // the width of the texture in pixels; only its height grows
constexpr int FirstHeight = 512;
constexpr int LastHeight = 4096;
constexpr int Gap = 1;  // pixels between glyphs, because smooth drawing mixes in half a pixel of a neighbor

}  // namespace

GlyphAtlas& Glyphs() {
    return Singleton<GlyphAtlas>();
}

GlyphAtlas::GlyphAtlas() {
    Clear();
}

GlyphAtlas::~GlyphAtlas() = default;

GlyphAtlas::Entry GlyphAtlas::Get(const FontFile& file, std::uint32_t glyph) {
    const GlyphKey key{file.Id, glyph};
    auto found = _slots.find(key);
    if (found == _slots.end()) {
        Add(key, file.Draw(glyph));
        found = _slots.find(key);
    }
    const Box& pixels = found->second.Pixels;
    const Vec2 whole = _texture->Size();
    return {found->second.Place, {Vec2{pixels.X, pixels.Y} / whole, pixels.Size() / whole}};
}

void GlyphAtlas::Add(GlyphKey key, const GlyphDrawing& drawing) {
    if (Has(key)) return;
    const GreyPicture& field = drawing.Field;
    if (field.Pixels.empty() || field.Width + 2 * Gap > Side || field.Height + 2 * Gap > FirstHeight) {
        _slots[key] = {};
        return;
    }
    // The gap around the glyph is written, too, because parts of the texture that were never written may hold
    // anything. Neighboring glyphs share their gaps.
    GreyPicture framed(field.Width + 2 * Gap, field.Height + 2 * Gap);
    for (int y = 0; y < field.Height; ++y) {
        std::copy_n(field.Row(y), field.Width, framed.Row(y + Gap) + Gap);
    }
    MakeRoom(framed.Width, framed.Height);
    for (int y = 0; y < framed.Height; ++y) {
        std::copy_n(framed.Row(y), framed.Width, _pixels.Row(_rowY + y) + _rowX);
    }
    _texture->Write(_rowX, _rowY, framed.Width, framed.Height, framed.Pixels.data());
    _slots[key] = {drawing.Place,
        {static_cast<float>(_rowX + Gap),
            static_cast<float>(_rowY + Gap),
            static_cast<float>(field.Width),
            static_cast<float>(field.Height)}};
    _rowX += field.Width + Gap;
    _rowHeight = std::max(_rowHeight, field.Height + Gap);
}

void GlyphAtlas::MakeRoom(int width, int height) {
    if (_rowX + width > Side) {
        _rowX = 0;
        _rowY += _rowHeight;
        _rowHeight = 0;
    }
    int needed = _texture->Height();
    while (needed < _rowY + height) needed *= 2;
    if (needed > LastHeight) {
        Log().Info("the glyph atlas is full and starts anew");
        Clear();
    } else if (needed > _texture->Height()) {
        MakeTexture(needed);
        _texture->Write(0, 0, Side, _pixels.Height, _pixels.Pixels.data());
    }
    _pixels.Height = std::max(_pixels.Height, _rowY + height);
    _pixels.Pixels.resize(static_cast<std::size_t>(Side) * static_cast<std::size_t>(_pixels.Height));
}

void GlyphAtlas::MakeTexture(int height) {
    _texture = Texture::Make(Side, height, TextureFormat::R8);
    ++_version;
}

void GlyphAtlas::Clear() {
    _slots.clear();
    _pixels = GreyPicture(Side, 0);
    _rowX = _rowY = _rowHeight = 0;
    MakeTexture(FirstHeight);
}

}  // namespace engine
