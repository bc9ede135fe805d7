#pragma once

#include "engine/assets/Assets.h"
#include "engine/data/Zip.h"
#include "engine/scene/Template.h"

namespace engine {

using PictureSizes = std::map<std::string, Vec2, std::less<>>;

/// A downloaded package of assets. Nothing in it is ever run, and none of its names becomes a file path.
/// Drawings are refused: its pictures are finished (`FinishSvg`). Loaded assets stay usable after the package
/// is closed.
class Pack final : public AssetScope {
public:
    static Result<std::shared_ptr<const Pack>> Open(const Path& file);
    static Result<std::shared_ptr<const Pack>> Open(std::string bytes);

    bool Contains(std::string_view file) const override { return _zip.Contains(file); }
    Result<std::string> Read(std::string_view file) const override { return _zip.Read(file); }
    std::optional<Vec2> SizeOfPicture(std::string_view file) const override;
    std::vector<std::string> Names() const { return _zip.Names(); }

    template <class T>
    std::shared_ptr<const T> Get(std::string_view name) const {
        return Assets().Find<T>(name, this);
    }

private:
    Pack(ZipReader zip, PictureSizes sizes) : _zip(std::move(zip)), _sizes(std::move(sizes)) {}

    ZipReader _zip;
    PictureSizes _sizes;
};

}  // namespace engine
