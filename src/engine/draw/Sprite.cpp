#include "engine/draw/Sprite.h"

#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Singletons.h"
#include "engine/data/Types.h"
#include "engine/draw/KeptDrawings.h"
#include "engine/draw/Pixels.h"
#include "engine/draw/PvrPicture.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/SpritePages.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

/// A part of a sheet, which is one file with several pictures. The box counts from the top left, as in most
/// drawing programs.
struct PicturePart {
    engine::Box Box;
    Edges Border;
    void Fields(Visitor& visit) { VISIT(Box, Border); }
};

/// The content of the XML file beside a picture.
struct Picture {
    Edges Border;
    float PixelsPerUnit = 100;
    std::map<std::string, PicturePart, std::less<>> Parts;
    void Fields(Visitor& visit) { VISIT(Border, PixelsPerUnit, Parts); }
};

// A vector picture is drawn in at most this many sizes. After that, the nearest size is used: otherwise a
// picture whose size is animated would be drawn anew in every frame.
constexpr std::size_t MostImages = 12;
// The largest side of a drawn sheet, in pixels. A part that would need a larger one is a little blurred.
constexpr float LargestSheet = 4096;

template <class T>
T Take(Result<T> picture, const std::string& name) {
    if (!picture) throw AssetError(name + ": " + picture.Fault());
    return std::move(*picture);
}

Pixels Crop(const Pixels& whole, Box part, float scale) {
    const auto at = [&](float units) { return static_cast<int>(std::lround(units * scale)); };
    const int width = at(part.X + part.Width) - at(part.X);
    const int height = at(part.Y + part.Height) - at(part.Y);
    return whole.Part(
        at(part.X), whole.Height - at(part.Y) - height, std::max(1, width), std::max(1, height));
}

/// The scale at which both sides, rounded to whole pixels, keep the picture's proportions. It may be a little
/// smaller.
float DrawnScale(Vec2 size, float scale) {
    return std::min(std::round(size.X * scale) / size.X, std::round(size.Y * scale) / size.Y);
}

/// Throws if a part lies outside its sheet: packages may contain wrong values, which would waste memory.
void Check(const std::optional<Box>& part, Vec2 sheet, const std::string& name) {
    const Box all({}, sheet);
    if (part && !(all.Contains(part->Min()) && all.Contains(part->Max())))
        throw AssetError("'" + name + "' lies outside its picture");
}

/// Throws if the picture takes too long to draw: all pictures of a package together may take a few seconds.
void CheckTime(const AssetRequest& request, const PictureSize& size) {
    const AssetScope* package = request.Scope;
    if (package && package->Contains(request.Name) && !package->HasTimeFor(request.Name, size.Seconds))
        throw AssetError(request.Name + ": the package's pictures would take too long together");
}

/// Keeps the last drawn vector sheet. Drawing one takes long, and its parts are mostly needed one after
/// another in the same size.
class LastSheet {
public:
    const Pixels& At(const std::shared_ptr<const std::string>& svg, float scale, const std::string& name) {
        if (_svg != svg || _scale != scale) {
            _pixels = Take(DrawKeptSvg(*svg, scale), name);
            _svg = svg;
            _scale = scale;
        }
        return _pixels;
    }

private:
    std::shared_ptr<const std::string> _svg;
    float _scale = 0;
    Pixels _pixels;
};

std::shared_ptr<const Pixels> LoadPixels(const AssetRequest& request) {
    const std::string file = request.Read();
    const bool isSvg = request.Name.ends_with(".svg");
    if (!isSvg) CheckTime(request, Take(SizeOfPng(file), request.Name));
    return std::make_shared<const Pixels>(Take(isSvg ? DrawSvg(file, 1) : ReadPng(file), request.Name));
}

std::shared_ptr<const Texture> LoadTexture(const AssetRequest& request) {
    if (request.Name.ends_with(".pvr")) return Take(ReadPvr(request.Read(), request.Name), request.Name);
    const Pixels pixels = *LoadPixels(request);
    auto texture = Texture::Make(pixels.Width, pixels.Height, TextureFormat::Rgba8, TextureFilter::Mipmapped);
    texture->Write(0, 0, pixels.Width, pixels.Height, pixels.Colors.data());
    return texture;
}

}  // namespace

class SpriteLoader {
public:
    static std::shared_ptr<const Sprite> Load(const AssetRequest& request) {
        Picture picture;
        if (request.Exists(".xml")) picture = *Assets().Get<Picture>(request.Name, request.Scope);

        auto sprite = std::make_shared<Sprite>();
        sprite->Name = request.Part.empty() ? request.Name : request.Name + "#" + request.Part;
        sprite->PixelsPerUnit = picture.PixelsPerUnit;
        sprite->Border = picture.Border;
        std::optional<Box> part;
        if (!request.Part.empty()) {
            const auto found = picture.Parts.find(request.Part);
            if (found == picture.Parts.end()) throw AssetError("no picture '" + sprite->Name + "'");
            part = found->second.Box;
            sprite->Border = found->second.Border;
        }
        if (request.Name.ends_with(".svg")) {
            // The SVG text is loaded as an asset of its own, so that all parts of a sheet share it.
            const auto file = Assets().Get<std::string>(request.Name, request.Scope);
            const PictureSize size = Take(SizeOfKeptSvg(*file), request.Name);
            CheckTime(request, size);
            const Vec2 whole{size.Width, size.Height};
            Check(part, whole, sprite->Name);
            sprite->Size = part ? part->Size() : whole;
            const float largest = LargestSheet / std::max(whole.X, whole.Y);
            sprite->_draw = [file, whole, part, largest, name = sprite->Name](float scale) {
                if (!part) return Take(DrawKeptSvg(*file, scale), name);
                scale = std::min(scale, largest);
                return Crop(Singleton<LastSheet>().At(file, scale, name), *part, DrawnScale(whole, scale));
            };
        } else if (request.Name.ends_with(".pvr")) {
            const auto texture = Assets().Get<Texture>(request.Name, request.Scope);
            const Vec2 whole = texture->Size();
            const Box box = part.value_or(Box({}, whole));
            sprite->Size = box.Size();
            const Vec2 corner{box.X, whole.Y - box.Y - box.Height};
            sprite->_images.push_back({1, {texture, Box(corner / whole, box.Size() / whole)}});
        } else {
            // All parts of a sheet share its pixels.
            const auto whole = Assets().Get<Pixels>(request.Name, request.Scope);
            Check(part, {static_cast<float>(whole->Width), static_cast<float>(whole->Height)}, sprite->Name);
            const Pixels pixels = part ? Crop(*whole, *part, 1) : *whole;
            sprite->Size = {static_cast<float>(pixels.Width), static_cast<float>(pixels.Height)};
            sprite->_images.push_back({1, Singleton<SpritePages>().Add(pixels, TextureFilter::Mipmapped)});
        }
        return sprite;
    }
    static std::shared_ptr<const Sprite> Wrap(std::shared_ptr<const Texture> texture, Box part) {
        auto sprite = std::make_shared<Sprite>();
        sprite->Size = part.Size();
        const Vec2 whole = texture->Size();
        const Box uv(part.Min() / whole, part.Size() / whole);
        sprite->_images.push_back({1, {std::move(texture), uv}});
        return sprite;
    }
};

std::shared_ptr<const Sprite> Sprite::Make(std::shared_ptr<const Texture> texture, Box part) {
    return SpriteLoader::Wrap(std::move(texture), part);
}

std::shared_ptr<const Sprite> Sprite::Make(std::shared_ptr<const Texture> texture) {
    const Box all({}, texture->Size());
    return Make(std::move(texture), all);
}

SpriteImage Sprite::At(float scale) const {
    if (_draw) {
        // A picture can't be drawn at the scale 0, so it then gets its smallest possible size.
        const float smallest = 1 / std::min(Size.X, Size.Y);
        const float largest = 2048 / std::max(Size.X, Size.Y);
        scale = std::clamp(scale, smallest, std::max(smallest, largest));
    }
    const auto difference = [scale](const Drawn& drawn) { return std::abs(drawn.Scale - scale); };
    const auto nearest = std::min_element(_images.begin(),
        _images.end(),
        [&](const Drawn& a, const Drawn& b) { return difference(a) < difference(b); });
    const bool isFound = nearest != _images.end() && difference(*nearest) < 1e-3f * scale;
    if (isFound || !_draw || _images.size() >= MostImages) return nearest->Image;

    _images.push_back({scale, Singleton<SpritePages>().Add(_draw(scale), TextureFilter::Smooth)});
    return _images.back().Image;
}

void AddPictureLoaders() {
    Types().Add<Picture>();
    Types().AllowInPackages<Picture>();
    Assets().AddLoader<Sprite>(SpriteLoader::Load);
    Assets().AddLoader<Texture>(LoadTexture);
    Assets().AddLoader<Pixels>(LoadPixels);
}

}  // namespace engine
