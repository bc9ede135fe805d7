#include "awards/server/AwardPictures.h"

#include "awards/server/AwardsCatalog.h"
#include "engine/draw/KeptDrawings.h"
#include "engine/run/Tasks.h"

#include <utility>

namespace awards {

namespace {

std::string PathOf(const AwardsCatalogResponseAwardModel& award, AwardResourceType type) {
    return award.res + "/" + std::string(engine::NameOf(type));
}

}  // namespace

AwardPictures::AwardPictures(platform::VNetwork& network,
    AwardsCatalog& catalog,
    std::shared_ptr<const AwardsManagerSettings> settings)
    : _catalog(catalog), _settings(std::move(settings)),
      _content(network, core::FileDataType::OpsContent, "awards") {
    catalog.Updated.Add(*this, [this](bool) {
        for (const auto& [award, type] : _wanted) Cache(award, type);
    });
}

platform::ContentPackRequest AwardPictures::RequestFor(
    const AwardsCatalogResponseAwardModel& award, AwardResourceType type) const {
    return {.Path = PathOf(award, type),
        .Crc = award.GetCrc(static_cast<std::size_t>(type)),
        .Cdns = _catalog.Cdns()};
}

void AwardPictures::Get(std::uint32_t award, AwardResourceType type, std::function<void(Picture)> done) {
    const auto fail = [this, award, done] {
        done(nullptr);
        Failed.Raise(award);
    };
    const auto* known = _catalog.Find(award);
    if (!known) return fail();

    auto request = RequestFor(*known, type);
    const std::string path = request.Path;
    if (auto present = _shown[path].lock()) return done(std::move(present));
    request.RetryDelays.clear();
    request.OnFailed = engine::Guard(*this, fail);
    request.OnSuccess = engine::Guard(*this, [this, path, done, fail](const platform::ContentPack& pack) {
        auto picture = Unpack(path, pack);
        if (picture) {
            done(std::move(picture));
        } else {
            fail();
        }
    });
    _content.RequestContent(std::move(request));
    // If an earlier download of this picture has failed and waits before it tries again, it tries again now.
    _content.ForceUseLastAttemptRequestContent(path);
}

AwardPictures::Picture AwardPictures::Unpack(const std::string& path, const platform::ContentPack& pack) {
    if (auto present = _shown[path].lock()) return present;
    const auto names = pack->Names();
    if (names.size() != 1) return nullptr;
    auto picture = pack->Get<engine::Sprite>(names.front());
    if (!picture) _content.InvalidateContent(path);
    _shown[path] = picture;
    return picture;
}

void AwardPictures::Cache(std::uint32_t award, AwardResourceType type) {
    _wanted.emplace(award, type);
    const auto* known = _catalog.Find(award);
    if (!known) return;
    auto request = RequestFor(*known, type);
    // Another thread unpacks the picture, so that the screen that shows it first doesn't stop for that.
    request.OnSuccess = [](const platform::ContentPack& pack) {
        engine::Tasks().Run([pack] {
            for (const std::string& file : pack->Names()) engine::KeepPng(pack->Read(file).ValueOr(""));
        });
    };
    _content.RequestContent(std::move(request));
}

}  // namespace awards
