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

/// In this order their checksums stand in the catalog.
enum class AwardResourceType { Thumbnail, Fullscreen };
constexpr auto Names(AwardResourceType) {
    return std::array{engine::Named{AwardResourceType::Thumbnail, "thumbnail"},
        engine::Named{AwardResourceType::Fullscreen, "full_screen"}};
}

/// The pictures of awards: those that come with the game, or newer ones from the content networks, which are
/// kept on the device. However many views show one, it is there once, and goes with the last of them.
class AwardPictures final : public engine::Tracked {
public:
    using Picture = std::shared_ptr<const engine::Sprite>;

    AwardPictures(platform::VNetwork& network,
        AwardsCatalog& catalog,
        std::shared_ptr<const AwardsManagerSettings> settings);

    /// One attempt, for somebody is looking. None: it can't be had. The answer may come inside the call.
    void Get(std::uint32_t award, AwardResourceType type, std::function<void(Picture)> done);
    /// Fetches it for later, as soon as the catalog knows it, and each newer one.
    void Cache(std::uint32_t award, AwardResourceType type = AwardResourceType::Thumbnail);

    /// What is known of the award; none: nothing.
    const AwardsCatalogAwardMetaModel* Find(std::uint32_t award) const;
    const AwardsManagerSettings& Settings() const { return *_settings; }
    engine::Event<> Failed;  // somebody wanted to see one

private:
    platform::ContentPackRequest RequestFor(
        const AwardsCatalogResponseAwardModel& award, AwardResourceType type) const;
    Picture Unpack(const std::string& path, const platform::ContentPack& pack);

    const AwardsCatalog& _catalog;
    std::shared_ptr<const AwardsManagerSettings> _settings;
    platform::CubbyContentProvider _content;
    std::map<std::string, std::weak_ptr<const engine::Sprite>> _shown;  // by path
    std::set<std::pair<std::uint32_t, AwardResourceType>> _wanted;      // for later
};

}  // namespace awards
