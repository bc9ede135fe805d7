#pragma once

#include "awards/AwardsSettings.h"
#include "awards/server/AwardRecords.h"
#include "engine/draw/Sprite.h"
#include "platform/contentpacks/CubbyContentProvider.h"

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <utility>

namespace awards {

class AwardsCatalog;

/// The two forms of an award's picture. The catalog has their checksums in this order.
enum class AwardResourceType { Thumbnail, Fullscreen };
constexpr auto Names(AwardResourceType) {
    return std::array{engine::Named{AwardResourceType::Thumbnail, "thumbnail"},
        engine::Named{AwardResourceType::Fullscreen, "full_screen"}};
}

/// The pictures of awards. They are downloaded and kept on the device. Each is in memory once, as long as a
/// view shows it.
class AwardPictures final : public engine::Tracked {
public:
    using Picture = std::shared_ptr<const engine::Sprite>;

    AwardPictures(platform::VNetwork& network,
        AwardsCatalog& catalog,
        std::shared_ptr<const AwardsManagerSettings> settings);

    /// Gets the picture for a view that needs it now, with one attempt to download it. `done` gets none if
    /// the picture isn't available, and may be called within this call.
    void Get(std::uint32_t award, AwardResourceType type, std::function<void(Picture)> done);
    /// Downloads the picture for later, as soon as the catalog names a picture that the device lacks.
    void Cache(std::uint32_t award, AwardResourceType type = AwardResourceType::Thumbnail);

    const AwardsManagerSettings& Settings() const { return *_settings; }
    engine::Event<std::uint32_t> Failed;  // a view couldn't get the picture of this award

private:
    platform::ContentPackRequest RequestFor(
        const AwardsCatalogResponseAwardModel& award, AwardResourceType type) const;
    Picture Unpack(const std::string& path, const platform::ContentPack& pack);

    const AwardsCatalog& _catalog;
    std::shared_ptr<const AwardsManagerSettings> _settings;
    platform::CubbyContentProvider _content;
    std::map<std::string, std::weak_ptr<const engine::Sprite>> _shown;  // pictures that views show, by path
    std::set<std::pair<std::uint32_t, AwardResourceType>> _wanted;      // pictures to be downloaded for later
};

}  // namespace awards
