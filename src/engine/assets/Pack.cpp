#include "engine/assets/Pack.h"

#include "engine/data/PictureSize.h"

namespace engine {

namespace {

// The most pixels that all pictures of a package may have together. A small file can hold a huge picture.
constexpr float MostPixels = 48e6f;

/// Says why a package's pictures can't be used; empty: they can.
std::string FaultOfPictures(const ZipReader& package) {
    float pixels = 0;
    for (const std::string& name : package.Names()) {
        if (name.ends_with(".svg")) return name + " isn't a finished picture: ./fletch content make draws it";
        if (!name.ends_with(".png") && !name.ends_with(".pvr")) continue;
        const auto file = package.Read(name);
        const auto size = SizeOfPicture(file ? *file : "");
        if (size) pixels += size->X * size->Y;  // a broken picture is refused by the part that needs it
        if (pixels > MostPixels) return name + ": with it, the pictures have more than 48 million pixels";
    }
    return {};
}

}  // namespace

Result<std::shared_ptr<const Pack>> Pack::Open(const Path& file) {
    auto bytes = Files().Read(file);
    if (!bytes) return Fail(bytes.Fault());
    return Open(std::move(*bytes));
}

Result<std::shared_ptr<const Pack>> Pack::Open(std::string bytes) {
    auto zip = ZipReader::Open(std::move(bytes));
    if (!zip) return Fail(zip.Fault());
    if (const std::string fault = FaultOfPictures(*zip); !fault.empty()) return Fail(fault);
    return std::shared_ptr<const Pack>(new Pack(std::move(*zip)));
}

}  // namespace engine
