#include "tournaments/server/TournamentPackage.h"

#include "core/container/ProjectContext.h"
#include "core/localization/TextTable.h"
#include "engine/device/Device.h"
#include "engine/draw/Sprite.h"
#include "platform/delivery/ResourcesProvider.h"
#include "tournaments/reports/TournamentReports.h"
#include "ui/popups/SlidedPopUpVc.h"
#include "ui/themes/ThemesCatalog.h"
#include "ui/windows/UiSceneSettings.h"

#include <algorithm>

namespace tournaments {

namespace {

const services::PackageEntry entries[] = {
    services::PackageEntry::Needed<ui::ThemeSettings>("day", "no_colors"),
    services::PackageEntry::Needed<ui::ThemeSettings>("evening", "no_colors"),
    services::PackageEntry::Needed<engine::Sprite>("banner.svg", "no_picture"),
    services::PackageEntry::Needed<engine::Sprite>("left.svg", "no_picture"),   // at the head's edges
    services::PackageEntry::Needed<engine::Sprite>("right.svg", "no_picture"),  // the same
    services::PackageEntry::Optional<engine::Sprite>("card.svg"),               // on the card that invites
    services::PackageEntry::Optional<engine::Sprite>("card_arabic.svg"),        // in its place in Arabic
    services::PackageEntry::Optional<engine::Sprite>("card_ground.svg"),        // behind it
    services::PackageEntry::Optional<core::TextTable>("texts"),  // those that the game hasn't got
    services::PackageEntry::Optional<PromoLook>("promo"),        // the invitation; none: the usual one
    // Forms of its own, see TournamentLook
    services::PackageEntry::Optional<ui::SlidedPages>("tutorial"),
    services::PackageEntry::Optional<engine::Template>("award"),
    services::PackageEntry::Optional<engine::Template>("award_avatar"),
    services::PackageEntry::Optional<TournamentBanners>("banners"),
    services::PackageEntry::Optional<ui::UiSceneSettings>("windows"),
};

platform::ResourcesProvider& Resources() {
    return *core::ProjectContext::GetInstance<platform::ResourcesProvider>();
}

}  // namespace

TournamentPackage::TournamentPackage(core::LocalStorage& storage, std::string bannerType)
    : _fetched(storage, ModuleFolder, "cached_resources"), _bannerType(std::move(bannerType)) {
    const std::string version = engine::Device().Version();
    if (_fetched->CachedAppVersion == version) return;
    for (const std::string& id : _fetched->CachedResources) Resources().InvalidateResource(id);
    *_fetched = {.CachedAppVersion = version, .CachedResources = {}};
    _fetched.SaveLater();
}

void TournamentPackage::Use(
    const std::string& resourceId, const std::string& tournament, std::function<void()> done) {
    const bool isSame = resourceId == _resourceId;
    if (isSame && (_state == State::Ready || _state == State::Broken)) return done();
    _done = std::move(done);
    if (isSame && _state == State::None) return;  // on its way
    _package.reset();
    _resourceId = resourceId;
    _tournament = tournament;
    _state = State::None;
    _download.emplace();
    const auto arrived = engine::Guard(*_download, [this](const std::string& bytes) {
        Open(bytes);
        _done();
    });
    const auto failed = engine::Guard(*_download, [this] {
        _state = State::Missing;
        Log.Send("tournaments_download_error", {_tournament, ModuleVersion, "resources", ""});
        _done();
    });
    Resources().GetResourceAsBytesArray(resourceId, arrived, failed, arrived);
}

void TournamentPackage::Open(const std::string& bytes) {
    auto& fetched = _fetched->CachedResources;
    if (std::ranges::find(fetched, _resourceId) == fetched.end()) {
        fetched.push_back(_resourceId);
        _fetched.SaveLater();
    }
    std::string why;
    if (auto pack = engine::Pack::Open(bytes)) {
        const std::set<services::ProjectScenes> noScene;  // its windows are for those who open them for it
        auto package = services::FeaturePackage::Open(_resourceId, *pack, entries, noScene);
        const auto banners = package ? (*package)->Get<TournamentBanners>("banners") : nullptr;
        const bool hasBanner = _bannerType.empty() || (banners && banners->Find(_bannerType));
        if (package && !hasBanner) {
            why = "no banner of type " + _bannerType;
        } else if (package) {
            _package = std::move(*package);
            auto content = std::make_shared<core::FeatureContent>(*_package->Content());
            content->TextPrefix = "tournaments_active_";
            _look = {.Content = std::move(content),
                .Banner = _package->Get<engine::Sprite>("banner.svg"),
                .Left = _package->Get<engine::Sprite>("left.svg"),
                .Right = _package->Get<engine::Sprite>("right.svg"),
                .Card = _package->Get<engine::Sprite>("card.svg"),
                .ArabicCard = _package->Get<engine::Sprite>("card_arabic.svg"),
                .CardGround = _package->Get<engine::Sprite>("card_ground.svg"),
                .Promo = _package->Get<PromoLook>("promo"),
                .Tutorial = _package->Get<ui::SlidedPages>("tutorial"),
                .Award = _package->Get<engine::Template>("award"),
                .AvatarAward = _package->Get<engine::Template>("award_avatar"),
                .BannerTemplate = banners ? banners->Find(_bannerType) : nullptr,
                .Windows = _package->Get<ui::UiSceneSettings>("windows")};
            _state = State::Ready;
            return;
        }
        if (!package) why = package.Fault().Why;
    } else {
        why = pack.Fault();
    }
    _state = State::Broken;
    Log.Send("tournaments_content_error", {_tournament, ModuleVersion, "resources"});
    Failures.Report("TournamentPackage", core::HandledExceptionReason::invalid_value, _resourceId, why);
    Forget(_resourceId);
}

void TournamentPackage::Forget(const std::string& resourceId) {
    Resources().InvalidateResource(resourceId);
    if (std::erase(_fetched->CachedResources, resourceId) > 0) _fetched.SaveLater();
}

void TournamentPackage::Drop() {
    _download.reset();
    _package.reset();
    _state = State::None;
    if (!_resourceId.empty()) Forget(std::exchange(_resourceId, {}));
}

}  // namespace tournaments
