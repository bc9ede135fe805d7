#include "engine/draw/Sprite.h"

#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/data/PictureSize.h"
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

// A vector picture is drawn in this many sizes exactly. After that, sizes that look the same share a drawing:
// otherwise a picture whose size is animated would be drawn anew in every frame.
constexpr std::size_t ExactImages = 12;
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

/// Throws if the parts of a sheet don't lie in it, or overlap. Packages may contain wrong values, which would
/// waste memory.
void Check(const Picture& picture, Vec2 sheet, const std::string& name) {
    const Box all({}, sheet);
    float area = 0;
    for (const auto& [key, part] : picture.Parts) {
        if (!all.Contains(part.Box.Min()) || !all.Contains(part.Box.Max()))
            throw AssetError(Format("'{0}#{1}' lies outside its picture", name, key));
        area += std::abs(part.Box.Width * part.Box.Height);
    }
    if (area > sheet.X * sheet.Y) throw AssetError(name + ": its parts overlap");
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

/// The size of a PNG picture. A package knows it, so that no picture is unpacked before it is shown.
Vec2 SizeOf(const AssetRequest& png) {
    const auto known = png.Scope ? png.Scope->SizeOfPicture(png.Name) : std::nullopt;
    return known ? *known : Take(SizeOfPicture(png.Read()), png.Name);
}

/// Reads a PNG picture. If the file is damaged, the result is one clear pixel, because the game is already
/// showing the picture.
Pixels ReadShown(const AssetRequest& request) {
    auto pixels = ReadKeptPng(request.Read());
    if (pixels) return *std::move(pixels);
    Log().Once(LogKind::Warning, request.Name + ": " + pixels.Fault());
    return {1, 1, {0}};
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
        if (request.Name.ends_with(".pvr")) {
            const auto texture = Assets().Get<Texture>(request.Name, request.Scope);
            const Vec2 whole = texture->Size();
            const Box box = part.value_or(Box({}, whole));
            sprite->Size = box.Size();
            const Vec2 corner{box.X, whole.Y - box.Y - box.Height};
            sprite->_images.push_back({1, {texture, Box(corner / whole, box.Size() / whole)}});
            return sprite;
        }
        const bool isDrawing = request.Name.ends_with(".svg");
        const bool isFinished = isDrawing && request.Scope && request.Scope->Contains(request.Name + ".png");
        const float own = isFinished ? FinishedScale : 1;
        Vec2 whole;
        if (isDrawing && !isFinished) {
            // The SVG text is loaded as an asset of its own, so that all parts of a sheet share it.
            const auto file = Assets().Get<std::string>(request.Name, request.Scope);
            whole = Take(SizeOfSvg(*file), request.Name);
            const float largest = LargestSheet / std::max(whole.X, whole.Y);
            sprite->_draw = [file, whole, part, largest, name = sprite->Name](float scale) {
                if (!part) return Take(DrawKeptSvg(*file, scale), name);
                scale = std::min(scale, largest);
                return Crop(Singleton<LastSheet>().At(file, scale, name), *part, DrawnScale(whole, scale));
            };
        } else {
            const AssetRequest png{request.Name + (isFinished ? ".png" : ""), {}, request.Scope};
            whole = SizeOf(png) / own;
            if (!png.Name.ends_with(".png")) throw AssetError(png.Name + ": its name should end in .png");
            sprite->_ownScale = own;
            // The sprite may outlive the package, so it keeps the package's files.
            const auto scope = png.Scope ? png.Scope->shared_from_this() : nullptr;
            sprite->_draw = [png, scope, part, own](float scale) {
                // All parts of a sheet share its pixels.
                Pixels picture =
                    part ? Crop(*Assets().Get<Pixels>(png.Name, png.Scope), *part, own) : ReadShown(png);
                if (scale >= own) return picture;
                return picture.Shrunk(
                    static_cast<int>(std::lround(scale / own * static_cast<float>(picture.Height))));
            };
        }
        Check(picture, whole, request.Name);
        sprite->Size = part ? part->Size() : whole;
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
    if (_ownScale > 0) {
        // A quarter is the smallest: each size costs the time to unpack the whole picture.
        float fitting = _ownScale;
        while (fitting / 2 >= scale && fitting > _ownScale / 4) fitting /= 2;
        scale = fitting;
    }
    const auto difference = [scale](const Drawn& drawn) { return std::abs(drawn.Scale - scale); };
    const auto nearest = std::ranges::min_element(
        _images, [&](const Drawn& a, const Drawn& b) { return difference(a) < difference(b); });
    const float tolerance = _images.size() < ExactImages ? 1e-3f : 0.05f;
    const bool isFound = nearest != _images.end() && difference(*nearest) < tolerance * scale;
    if (isFound || !_draw) return nearest->Image;

    _images.push_back({scale, Singleton<SpritePages>().Add(_draw(scale))});
    return _images.back().Image;
}

std::shared_ptr<const Pixels> Sprite::PixelsAt(float scale) const {
    return _draw ? std::make_shared<const Pixels>(_draw(scale)) : nullptr;
}

void AddPictureLoaders() {
    Types().Add<Picture>();
    Types().AllowInPackages<Picture>();
    Assets().AddLoader<Sprite>(SpriteLoader::Load);
    Assets().AddLoader<Texture>([](const AssetRequest& request) -> std::shared_ptr<const Texture> {
        return Take(ReadPvr(request.Read(), request.Name), request.Name);
    });
    Assets().AddLoader<Pixels>(
        [](const AssetRequest& request) { return std::make_shared<const Pixels>(ReadShown(request)); });
}

}  // namespace engine
