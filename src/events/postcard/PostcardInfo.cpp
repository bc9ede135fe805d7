#include "events/core/ui/EventLooks.h"
#include "events/postcard/PostcardEvent.h"
#include "events/postcard/cards/PostcardLook.h"
#include "ui/popups/SlidedPopUpVc.h"

namespace events::postcard {

namespace {

const EventPart parts[] = {
    EventPart::Of<engine::Template>(EventPackageType::Banner, "banner", "BannerPhonePath"),
    EventPart::Of<PostcardLook>(EventPackageType::Resources, "screen", "EventScreenSettingsPath"),
    EventPart::Of<ui::SlidedPages>(EventPackageType::Resources, "tutorial", "TutorialsPath"),
    EventPart::Of<EventAwards>(EventPackageType::Resources, "awards", "RewardsPath"),
    EventPart::Of<engine::Template>(EventPackageType::Resources, "over", "FinishContentLosePath"),
    EventPart::Of<engine::Template>(EventPackageType::Resources, "won", "FinishContentWinPath"),
    EventPart::Of<EventCard>(EventPackageType::Resources, "card", "WinScreenPromoWidgetScriptablePath"),
    EventPart::Of<EventPromo>(EventPackageType::Resources, "promo", "PromoContentPath", false),
    EventPart::Of<engine::Template>(EventPackageType::Resources, "given", "GivenPath", false),
    EventPart::Of<engine::Template>(EventPackageType::Resources, "before_win", "BeforeWinPath", false),
};

}  // namespace

const EventTypeInfo& PostcardInfo() {
    static const EventTypeInfo info{.Id = 107,
        .Name = "postcard",
        .Target = "postcard",
        .Version = "1.4.3",
        .OldestData = "1.3.0",
        .Switch = "events_postcard_enabled",
        .Mode = Mode,
        .Packages = {EventPackageType::Banner,
            EventPackageType::Resources,
            EventPackageType::Localization,
            EventPackageType::Levels},
        .Launch = LaunchesWith::AllPackages,
        .BannerRoot = "PostcardEventBannerData.asset",
        .ResourcesRoot = "PostcardEventBundleData.asset",
        .LocalizationRoot = "PostcardLocalizationFiles_Full.asset",
        .SwapRoot = "PostcardLocalizationSwapDictData.asset",
        .Parts = parts,
        .Windows = "events/postcard/windows",
        .TextPrefix = "um_postcard_",
        .ColorPrefix = "um_ev_postcard_",
        .ClickSound = "postcard_click",
        .Music = "sounds/music/postcard"};
    return info;
}

}  // namespace events::postcard
