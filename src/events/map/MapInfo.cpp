#include "events/core/ui/EventLooks.h"
#include "events/map/MapEvent.h"
#include "events/map/layout/MapLook.h"
#include "ui/popups/SlidedPopUpVc.h"

namespace events::map {

namespace {

const EventPart parts[] = {
    EventPart::Of<engine::Template>(EventPackageType::Banner, "banner", "BannerPhonePath"),
    EventPart::Of<MapLook>(EventPackageType::Resources, "screen", "ScreenSettingsPath"),
    EventPart::Of<ui::SlidedPages>(EventPackageType::Resources, "tutorial", "TutorialsPath"),
    EventPart::Of<EventAwards>(EventPackageType::Resources, "awards", "RewardsPath"),
    EventPart::Of<engine::Template>(EventPackageType::Resources, "over", "FinishContentLosePath"),
    EventPart::Of<engine::Template>(EventPackageType::Resources, "won", "FinishContentWinPath"),
    EventPart::Of<EventCard>(EventPackageType::Resources, "card", "WinScreenPromoWidgetScriptablePath"),
    EventPart::Of<engine::Template>(EventPackageType::Resources, "given", "GivenPath", false),
};

}  // namespace

const EventTypeInfo& MapInfo() {
    static const EventTypeInfo info{.Id = 108,
        .Name = "map",
        .Target = "map",
        .Version = "1.4.1",
        .OldestData = "1.3.0",
        .Switch = "events_map_simple_enabled",
        .Mode = Mode,
        .Packages = {EventPackageType::Banner,
            EventPackageType::Resources,
            EventPackageType::Localization,
            EventPackageType::Levels},
        .Launch = LaunchesWith::Banner,
        .BannerRoot = "MapSimpleEventBannerData.asset",
        .ResourcesRoot = "MapSimpleEventBundleData.asset",
        .LocalizationRoot = "MapSimpleLocalizationFiles_Full.asset",
        .Parts = parts,
        .Windows = "events/map/windows",
        .ScreenId = "map_simple_event_screen",
        .TextPrefix = "um_map_simple_",
        .ColorPrefix = "um_ev_map_simple_",
        .ClickSound = "map_click",
        .Music = "sounds/music/map",
        .CardPlacement = "g_event_banner_active"};
    return info;
}

}  // namespace events::map
