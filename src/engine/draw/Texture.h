#pragma once

#include "engine/base/Math.h"
#include "engine/draw/Gl.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

/// How the graphics card stores pixels, in constants of OpenGL.
struct TextureFormat {
    unsigned Internal;
    unsigned Layout;  // the order of a pixel's colors in memory; 0 for packed blocks
    int BlockSide;    // the width of a packed block in pixels; 1 for single pixels
    int BytesPerBlock;

    std::size_t BytesFor(int width, int height) const;
    static const TextureFormat Rgba8, R8;
};
enum class TextureFilter { Smooth, Pixels };

/// A picture on the graphics card. Colors are premultiplied, and the first row is the lowest one (v = 0).
/// Nothing is sent to the card before the first drawing, so tests that draw nothing need no graphics card.
class Texture {
public:
    static constexpr int LargestSide = 4096;

    /// Makes a texture. Parts that aren't written yet are transparent. A texture of packed blocks must be
    /// written as a whole.
    static std::shared_ptr<Texture> Make(
        int width, int height, TextureFormat format, TextureFilter filter = TextureFilter::Smooth);

    int Width() const { return _width; }
    int Height() const { return _height; }
    Vec2 Size() const { return {static_cast<float>(_width), static_cast<float>(_height)}; }

    /// Replaces a part of the texture. Places are pixels from the bottom left. Rows follow one another
    /// without gaps, the lowest first.
    void Write(int x, int y, int width, int height, const void* pixels);

    /// A number that rises when the content changes.
    std::uint64_t Version() const { return _version; }
    /// The texture's number in OpenGL. Sends changes to the card first.
    unsigned Id() const;

    /// Whether the lower left corner is white, so that plain colors can be drawn with this texture, too.
    bool HasWhiteCorner = false;
    /// Whether all pixels are opaque, so that nothing below the picture is seen.
    bool IsOpaque = false;

protected:
    Texture(int width, int height, TextureFormat format, TextureFilter filter);
    void MarkChanged() { ++_version; }
    int StoredWidth() const { return static_cast<int>(_stored.X); }
    int StoredHeight() const { return static_cast<int>(_stored.Y); }
    Vec2 StoredSize() const { return _stored; }
    /// Drops the texture's content and gives the texture another size on the graphics card.
    void Store(int width, int height);
    /// Creates the texture on the card. Its memory may hold anything at first.
    void Create() const;
    mutable GlObject _texture;

private:
    struct Patch {
        int X, Y, Width, Height;
        std::string Pixels;
    };
    void SendNothing() const;

    const int _width, _height;
    Vec2 _stored;  // the size on the card in pixels; it differs only for render textures
    const TextureFormat _format;
    const TextureFilter _filter;
    std::uint64_t _version = 1;
    mutable std::vector<Patch> _waiting;
};

}  // namespace engine
