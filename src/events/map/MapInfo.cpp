#include "events/core/life/EventFiles.h"
#include "events/core/ui/EventLooks.h"
#include "events/map/MapEvent.h"
#include "events/map/MapProgress.h"
#include "events/map/layout/MapLook.h"
#include "ui/popups/SlidedPopUpVc.h"

namespace events::map {

namespace {

const EventPart Parts[] = {
    EventPart::Of<engine::Template>(EventPackageType::Banner, "banner", "BannerPhonePath")
        .From("events/ui/banner"),
    EventPart::Of<MapLook>(EventPackageType::Resources, "screen", "ScreenSettingsPath"),
    EventPart::Of<ui::SlidedPages>(EventPackageType::Resources, "tutorial", "TutorialsPath"),
    EventPart::Of<EventAwards>(EventPackageType::Resources, "awards", "RewardsPath"),
    EventPart::Of<engine::Template>(EventPackageType::Resources, "over", "FinishContentLosePath"),
    EventPart::Of<engine::Template>(EventPackageType::Resources, "won", "FinishContentWinPath"),
    EventPart::Of<EventCard>(EventPackageType::Resources, "card", "WinScreenPromoWidgetScriptablePath"),
    EventPart::Of<engine::Template>(EventPackageType::Resources, "given", "GivenPath", false),
    EventPart::Of<engine::Template>(EventPackageType::Resources, "before_win", "BeforeWinPath", false)
        .From("events/ui/before_win"),
};

const ColorName BannerColors[] = {{"banner_button", "um_ev_map_simple_banner_btn_bg_play"_color},
    {"banner_button_text", "um_ev_map_simple_banner_btn_text_play"_color}};
const ColorName WonBannerColors[] = {{"banner_button", "clear"_color},
    {"banner_button_text", "um_ev_map_simple_banner_btn_text_completed"_color}};

constexpr EventWords Words{
    .Tutorial = {.ScreenId = "map_simple_tutorial",
        .Title = "tutorial_title",
        .Button = "tutorial_button_ok",
        .Next = "tutorial_button_next"},
    .Won = {.ScreenId = "map_simple_finish_win",
        .Title = "finish_win_title",
        .Text = "finish_win_text",
        .Button = "finish_win_button_ok"},
    .Over = {.ScreenId = "map_simple_finish_lose",
        .Title = "finish_lose_title",
        .Text = "finish_lose_text",
        .Button = "finish_lose_button_ok",
        .TimeIsUp = "finish_lose_timer"},
    .Gift = {.ScreenId = "map_simple_reward",
        .Title = "rewards_title",
        .Text = "reward_hints",
        .Button = "rewards_button_ok",
        .Next = "rewards_button_next"},
    .GiftBeforeEnd = "reward_hints_in_process",
};
constexpr KindReminders Reminders{.Start = "start",
    .SecondDay = "day_2",
    .FiveLeft = "5daysleft",
    .ThreeLeft = "3daysleft",
    .LastDay = "1dayleft"};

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
        .Parts = Parts,
        .Balance = "map_simple_balance",
        .FaultsOfBalance = [](const StagesBalance& balance) { return balance.Faults(true); },
        .Windows = "events/map/windows",
        .ScreenId = "map_simple_event_screen",
        .TextPrefix = "um_map_simple_",
        .ColorPrefix = "um_ev_map_simple_",
        .BannerColors = BannerColors,
        .WonBannerColors = WonBannerColors,
        .ClickSound = "map_click",
        .Music = "sounds/music/map",
        .CardPlacement = "g_event_banner_active",
        .CardReport = "type position state stage progress segment_id",
        .RecordSpace = "Quellmoor.Events.MapSimple.",
        .Words = Words,
        .Reminders = Reminders,
        .OpenStore =
            [](core::LocalStorage& storage) {
                return std::make_unique<EventFiles<MapSimpleEventMetaData, MapProgress>>(
                    storage, SaveFolder, MapInfo());
            }};
    return info;
}

}  // namespace events::map
