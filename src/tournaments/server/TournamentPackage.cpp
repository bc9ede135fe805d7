#include "tournaments/server/TournamentPackage.h"

#include "core/container/ProjectContext.h"
#include "core/localization/TextTable.h"
#include "engine/assets/Likeness.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/draw/Sprite.h"
#include "platform/delivery/ResourcesProvider.h"
#include "services/content/OwnWindows.h"
#include "tournaments/reports/TournamentReports.h"
#include "ui/popups/SlidedPopUpVc.h"
#include "ui/themes/ThemeManager.h"
#include "ui/windows/UiSceneSettings.h"

#include <algorithm>

namespace tournaments {

namespace {

/// Describes a template in a tournament's package. It must begin with the game's template `model`, or have
/// all of its parts.
services::PackageEntry From(std::string_view model, services::PackageEntry entry) {
    entry.Model = model;
    return entry;
}

const services::PackageEntry KnownEntries[] = {
    services::PackageEntry::Needed<ui::ThemeSettings>("day", "no_colors"),
    services::PackageEntry::Needed<ui::ThemeSettings>("evening", "no_colors"),
    services::PackageEntry::Needed<engine::Sprite>("banner.svg", "no_picture"),
    // The pictures at the left and the right edge of a screen's head.
    services::PackageEntry::Needed<engine::Sprite>("left.svg", "no_picture"),
    services::PackageEntry::Needed<engine::Sprite>("right.svg", "no_picture"),
    // The picture on the card that invites the player.
    services::PackageEntry::Optional<engine::Sprite>("card.svg"),
    services::PackageEntry::Optional<engine::Sprite>("card_arabic.svg"),  // replaces card.svg in Arabic
    services::PackageEntry::Optional<engine::Sprite>("card_ground.svg"),  // the background of the card
    // The tournament's own texts, in place of the game's.
    services::PackageEntry::Optional<core::TextTable>("texts"),
    // The invitation; if it is missing, the usual one is used.
    services::PackageEntry::Optional<PromoLook>("promo"),
    // Other templates for parts of the feature: see `TournamentLook`.
    services::PackageEntry::Optional<ui::SlidedPages>("tutorial"),
    From("tournaments/won_medal", services::PackageEntry::Optional<engine::Template>("award")),
    services::PackageEntry::Optional<engine::Template>("award_avatar"),
    services::PackageEntry::Optional<TournamentBanners>("banners"),
    services::PackageEntry::Optional<ui::UiSceneSettings>("windows"),
};

/// The names that tournaments use for the colors of the game's controls.
const core::ColorName OwnColors[] = {
    {"popup_background", "tn_popup_bg"_color},
    {"button_background", "tn_main"_color},
    {"button_text", "tn_callout"_color},
    {"button_filled_shadow", "tn_btn_ok_shadow"_color},
    {"button_text_background", "tn_button_empty_color"_color},  // background of the second button
    {"dots_on", "tn_pagination_on"_color},
    {"dots_off", "tn_pagination_off"_color},
    {"avatar_ground", "tn_player_empty_avatar_inner_background"_color},
    {"avatar_outline", "tn_player_avatar_background"_color},
    {"avatar_figure", "tn_player_empty_avatar"_color},
    {"WidgetsBaseButton", "tn_widget_button_background"_color},
    {"WidgetsBaseButtonText", "tn_widget_button_text"_color},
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
    if (isSame && _download && _state == State::None) return;  // the package is being downloaded
    _package.reset();
    _resourceId = resourceId;
    _tournament = tournament;
    Fetch();
}

void TournamentPackage::Fetch() {
    _state = State::None;
    _download.emplace();
    const bool wasCached = Resources().IsResourceCached(_resourceId);
    const auto arrived = engine::Guard(*_download, [this, wasCached](const std::string& bytes) {
        Open(bytes);
        // The makers may have mended a package since it was cached. A broken disk may keep the old file.
        const bool isGone = wasCached && !Resources().IsResourceCached(_resourceId);
        if (_state == State::Broken && isGone) return Fetch();
        _done();
    });
    const auto failed = engine::Guard(*_download, [this] {
        _state = State::Missing;
        Analytics.Send("tournaments_download_error", {_tournament, ModuleVersion, "resources", ""});
        _done();
    });
    Resources().GetResourceAsBytesArray(_resourceId, arrived, failed, arrived);
}

void TournamentPackage::Open(const std::string& bytes) {
    auto& fetched = _fetched->CachedResources;
    if (std::ranges::find(fetched, _resourceId) == fetched.end()) {
        fetched.push_back(_resourceId);
        _fetched->CachedAppVersion = engine::Device().Version();  // lost if the player deleted their data
        _fetched.SaveLater();
    }
    if (services::FeaturePackage::AreLeftOut()) {
        _state = State::Missing;
        return;
    }
    auto opened = Read(_resourceId, bytes, _bannerType);
    if (opened) {
        _package = std::move(opened->Files);
        _look = std::move(opened->Look);
        _state = State::Ready;
        return;
    }
    _state = State::Broken;
    Analytics.Send("tournaments_content_error", {_tournament, ModuleVersion, "resources"});
    Failures.Report(
        "TournamentPackage", core::HandledExceptionReason::invalid_value, _resourceId, opened.Fault());
    Forget(_resourceId);
}

std::span<const services::PackageEntry> TournamentPackage::Entries() {
    return KnownEntries;
}

engine::Result<TournamentPackage::Opened> TournamentPackage::Read(
    const std::string& name, const std::string& bytes, const std::string& bannerType) {
    const auto pack = engine::Pack::Open(bytes);
    if (!pack) return engine::Fail(pack.Fault());
    // If the game has further themes, the package may have colors for each of them.
    const std::vector<std::string> themes = ui::Themes().GetThemeNames();
    std::vector<services::PackageEntry> entries(std::begin(KnownEntries), std::end(KnownEntries));
    for (const std::string& theme : themes) {
        if (std::ranges::count(KnownEntries, theme, &services::PackageEntry::Name) == 0)
            entries.push_back(services::PackageEntry::Optional<ui::ThemeSettings>(theme));
    }
    // The package's windows are opened by the feature itself.
    const std::set<services::ProjectScenes> noScene;
    auto read = services::FeaturePackage::Open(name, *pack, entries, noScene);
    if (!read) return engine::Fail(read.Fault().Why);
    const services::FeaturePackage& files = **read;
    auto leftOut = files.LeftOut();
    const auto leaveOut = [&](const std::string& fault) {
        engine::Log().Warning(name + ": " + fault);
        leftOut.push_back(fault);
    };
    const auto banners = files.Get<TournamentBanners>("banners");
    auto banner = banners ? banners->Find(bannerType) : nullptr;
    if (!bannerType.empty() && !banner) return engine::Fail("no banner of type " + bannerType);
    for (const auto& [type, own] : banners ? banners->Banners : std::vector<TournamentBanners::Banner>()) {
        const auto model = engine::Assets().Get<engine::Template>("tournaments/banner");
        const std::string lacks = own ? engine::LacksOf(*own, *model) : "a banner without a template";
        if (lacks.empty()) continue;
        leaveOut((own ? own->Name() : "banners") + ".xml: " + lacks);
        if (own == banner) banner = nullptr;
    }
    auto windows = files.Get<ui::UiSceneSettings>("windows");
    if (windows) {
        const std::string fault =
            services::FaultOfOwnWindows(*windows, {"tournaments/windows", "popups/windows"});
        if (!fault.empty()) {
            leaveOut(fault);
            windows = nullptr;
        }
    }
    auto content = std::make_shared<core::FeatureContent>(*files.Content());
    content->TextPrefix = "tournaments_active_";
    for (const auto& [control, own] : OwnColors) content->ColorNames[std::string(control)] = own;
    TournamentLook look{.Content = std::move(content),
        .Banner = files.Get<engine::Sprite>("banner.svg"),
        .Left = files.Get<engine::Sprite>("left.svg"),
        .Right = files.Get<engine::Sprite>("right.svg"),
        .Card = files.Get<engine::Sprite>("card.svg"),
        .ArabicCard = files.Get<engine::Sprite>("card_arabic.svg"),
        .CardGround = files.Get<engine::Sprite>("card_ground.svg"),
        .Promo = files.Get<PromoLook>("promo"),
        .Tutorial = files.Get<ui::SlidedPages>("tutorial"),
        .Award = files.Get<engine::Template>("award"),
        .AvatarAward = files.Get<engine::Template>("award_avatar"),
        .BannerTemplate = std::move(banner),
        .Windows = std::move(windows)};
    return Opened{std::move(*read), std::move(look), std::move(leftOut)};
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
