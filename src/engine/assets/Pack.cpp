#include "engine/assets/Pack.h"

#include "engine/data/PictureSize.h"

namespace engine {

namespace {

// The most pixels that all pictures of a package may have together. A small file can hold a huge picture.
constexpr float MostPixels = 48e6f;

/// Reads the sizes of all pictures in a package. Fails if the pictures can't be used.
Result<PictureSizes> SizesOfPictures(const ZipReader& package) {
    PictureSizes sizes;
    float pixels = 0;
    for (const std::string& name : package.Names()) {
        if (name.ends_with(".svg"))
            return Fail(name + " isn't a finished picture: ./fletch content make draws it");
        if (!name.ends_with(".png") && !name.ends_with(".pvr")) continue;
        const auto file = package.Read(name);
        const auto size = SizeOfPicture(file ? *file : "");
        if (!size) continue;  // a broken picture is refused by the part that needs it
        pixels += size->X * size->Y;
        if (pixels > MostPixels)
            return Fail(name + ": with it, the pictures have more than 48 million pixels");
        sizes.emplace(name, *size);
    }
    return sizes;
}

}  // namespace

std::optional<Vec2> Pack::SizeOfPicture(std::string_view file) const {
    const auto found = _sizes.find(file);
    return found == _sizes.end() ? std::nullopt : std::optional(found->second);
}

Result<std::shared_ptr<const Pack>> Pack::Open(const Path& file) {
    auto bytes = Files().Read(file);
    if (!bytes) return Fail(bytes.Fault());
    return Open(std::move(*bytes));
}

Result<std::shared_ptr<const Pack>> Pack::Open(std::string bytes) {
    auto zip = ZipReader::Open(std::move(bytes));
    if (!zip) return Fail(zip.Fault());
    auto sizes = SizesOfPictures(*zip);
    if (!sizes) return Fail(sizes.Fault());
    return std::shared_ptr<const Pack>(new Pack(std::move(*zip), std::move(*sizes)));
}

}  // namespace engine
