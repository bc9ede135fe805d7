#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "engine/base/Result.h"
#include "engine/draw/Gl.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Below the first two, blocks of pixels that stay packed on the card.
enum class TextureFormat {
    Rgba8,
    R8,
    Etc2,
    Etc2Holes,
    Etc2Alpha,
    Bc7,
    Astc4x4,
    Astc5x5,
    Astc6x6,
    Astc8x8,
    Astc10x10,
    Astc12x12,
};
enum class TextureFilter { Smooth, Mipmapped, Pixels };

/// A whole picture as the card takes it.
struct TextureContent {
    TextureFormat Format;
    std::string Bytes;
};

/// A picture on the graphics card. Colours are premultiplied, and the first row is the bottom one (v = 0).
/// Nothing is sent before it is first drawn, so runs that draw nothing need no graphics.
class Texture : public Tracked {
public:
    /// Transparent black until the first `Write`. From then on only what was written may be shown.
    static std::shared_ptr<Texture> Make(
        int width, int height, TextureFormat format, TextureFilter filter = TextureFilter::Smooth);
    /// A fault when the size doesn't fit the bytes or the device lacks the format.
    static Result<std::shared_ptr<const Texture>> FromRaw(
        TextureFormat format, int width, int height, std::string_view bytes);
    /// For what takes long to unpack: a worker makes the content, and no frame waits for it. The size counts
    /// at once, the picture is seen when it is there. After a fault, which the log tells, there is none to
    /// see.
    static std::shared_ptr<const Texture> FromWorker(
        int width, int height, std::function<Result<TextureContent>()> make);
    /// Whether this device's card can show it.
    static bool IsKnown(TextureFormat format);

    int Width() const { return _width; }
    int Height() const { return _height; }
    Vec2 Size() const { return {static_cast<float>(_width), static_cast<float>(_height)}; }

    /// Replaces a part, in pixels from the bottom left; rows follow one another without gaps, bottom first.
    void Write(int x, int y, int width, int height, const void* pixels);

    /// Changes with its content.
    std::uint64_t Version() const { return _version; }
    /// Its name in OpenGL. Sends first what was written since.
    virtual unsigned Id() const;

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
    bool HasMipmaps() const { return _filter == TextureFilter::Mipmapped; }
    mutable GlObject _texture;

private:
    struct Patch {
        int X, Y, Width, Height;
        std::string Pixels;
    };
    void Create() const;
    void Fill(TextureContent content);

    const int _width, _height;
    Vec2 _stored;  // pixels on the card, which render textures change
    TextureFormat _format;
    const TextureFilter _filter;
    std::uint64_t _version = 1;
    mutable std::vector<Patch> _waiting;
};

}  // namespace engine
