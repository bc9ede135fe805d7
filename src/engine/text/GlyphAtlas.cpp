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
    const GrayPicture& field = drawing.Field;
    if (field.Pixels.empty() || field.Width + 2 * Gap > Side || field.Height + 2 * Gap > FirstHeight) {
        _slots[key] = {};
        return;
    }
    MakeRoom(field.Width + 2 * Gap, field.Height + 2 * Gap);
    const int x = _rowX + Gap, y = _rowY + Gap;
    for (int row = 0; row < field.Height; ++row) {
        std::copy_n(field.Row(row), field.Width, _pixels.Row(y + row) + x);
    }
    _texture->Write(x, y, field.Width, field.Height, field.Pixels.data());
    _slots[key] = {drawing.Place,
        {static_cast<float>(x),
            static_cast<float>(y),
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
    _pixels = GrayPicture(Side, 0);
    _rowX = _rowY = _rowHeight = 0;
    MakeTexture(FirstHeight);
}

}  // namespace engine
