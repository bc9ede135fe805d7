#pragma once

#include "engine/base/Math.h"
#include "engine/draw/Gl.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

/// How the card keeps a picture's pixels, in OpenGL's words.
struct TextureFormat {
    unsigned Internal;
    unsigned Layout;  // of the bytes in memory; 0: blocks that only the card can read
    int BlockSide;    // in pixels
    int BytesPerBlock;

    std::size_t BytesFor(int width, int height) const;
    static const TextureFormat Rgba8, R8;
};
enum class TextureFilter { Smooth, Mipmapped, Pixels };

/// A picture on the graphics card. Colours are premultiplied, and the first row is the bottom one (v = 0).
/// Nothing is sent before it is first drawn, so runs that draw nothing need no graphics.
class Texture {
public:
    static constexpr int LargestSide = 4096;

    /// Transparent black until the first `Write`. From then on only what was written may be shown.
    static std::shared_ptr<Texture> Make(
        int width, int height, TextureFormat format, TextureFilter filter = TextureFilter::Smooth);

    int Width() const { return _width; }
    int Height() const { return _height; }
    Vec2 Size() const { return {static_cast<float>(_width), static_cast<float>(_height)}; }

    /// Replaces a part, in pixels from the bottom left; rows follow one another without gaps, bottom first.
    void Write(int x, int y, int width, int height, const void* pixels);

    /// Changes with its content.
    std::uint64_t Version() const { return _version; }
    /// Its name in OpenGL. Sends first what was written since.
    unsigned Id() const;

    /// The pixel in its lower left corner is white: plain colours can be drawn with this texture, too.
    bool HasWhiteCorner = false;

protected:
    Texture(int width, int height, TextureFormat format, TextureFilter filter);
    void MarkChanged() { ++_version; }
    int StoredWidth() const { return static_cast<int>(_stored.X); }
    int StoredHeight() const { return static_cast<int>(_stored.Y); }
    Vec2 StoredSize() const { return _stored; }
    /// Forgets what it held and has another size on the card from now on.
    void Store(int width, int height);
    /// Makes it on the card, where it holds anything at first.
    void Create() const;
    mutable GlObject _texture;

private:
    struct Patch {
        int X, Y, Width, Height;
        std::string Pixels;
    };
    void SendNothing() const;

    const int _width, _height;
    Vec2 _stored;  // pixels on the card, which render textures change
    const TextureFormat _format;
    const TextureFilter _filter;
    std::uint64_t _version = 1;
    mutable std::vector<Patch> _waiting;
};

}  // namespace engine
