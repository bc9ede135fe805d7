#include "engine/text/GlyphAtlas.h"

#include "engine/base/Log.h"
#include "engine/base/Services.h"
#include "engine/draw/Texture.h"

#include <algorithm>

namespace engine {

namespace {

constexpr int Side = 2048;  // room for about 1,100 letters, or half as many Chinese characters
constexpr int FirstHeight = 512;
constexpr int LastHeight = 4096;
constexpr int Gap = 1;  // smooth sampling reaches half a pixel into the neighbour

}  // namespace

GlyphAtlas& Glyphs() {
    return Service<GlyphAtlas>();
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
    if (field.Pixels.empty() || field.Width > Side || field.Height > FirstHeight) {
        _slots[key] = {};
        return;
    }
    MakeRoom(field.Width, field.Height);

    for (int y = 0; y < field.Height; ++y) {
        std::copy_n(field.Row(y), field.Width, _pixels.Row(_rowY + y) + _rowX);
    }
    _texture->Write(_rowX, _rowY, field.Width, field.Height, field.Pixels.data());
    _slots[key] = {drawing.Place,
        {static_cast<float>(_rowX),
            static_cast<float>(_rowY),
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
    int needed = _pixels.Height;
    while (needed < _rowY + height) needed *= 2;
    if (needed == _pixels.Height) return;
    if (needed <= LastHeight) {
        SetHeight(needed);
    } else {
        Log().Info("the glyph atlas is full and starts anew");
        Clear();
    }
}

void GlyphAtlas::SetHeight(int height) {
    _pixels.Width = Side;
    _pixels.Height = height;
    _pixels.Pixels.resize(static_cast<std::size_t>(Side) * static_cast<std::size_t>(height));
    _texture = Texture::Make(Side, height, TextureFormat::R8);
    _texture->Write(0, 0, Side, height, _pixels.Pixels.data());
    ++_version;
}

void GlyphAtlas::Clear() {
    _slots.clear();
    _pixels.Pixels.clear();
    _rowX = _rowY = _rowHeight = 0;
    SetHeight(FirstHeight);
}

}  // namespace engine
