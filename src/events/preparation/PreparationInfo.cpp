#include "events/core/ui/EventLooks.h"
#include "events/preparation/PreparationEvent.h"
#include "events/preparation/field/FieldLook.h"
#include "events/preparation/records/PreparationFiles.h"
#include "ui/popups/SlidedPopUpVc.h"

namespace events::preparation {

namespace {

const EventPart Parts[] = {
    EventPart::Of<engine::Template>(EventPackageType::Banner, "banner", "BannerPhonePath")
        .From("events/ui/banner"),
    EventPart::Of<FieldLook>(EventPackageType::Resources, "screen", "FieldSettingsPath"),
    EventPart::Of<ui::SlidedPages>(EventPackageType::Resources, "tutorial", "TutorialsPath"),
    EventPart::Of<ui::SlidedPages>(
        EventPackageType::Resources, "tutorial_any", "TutorialsAnyLevelPath", false),
    EventPart::Of<ui::SlidedPages>(
        EventPackageType::Resources, "tutorial_points", "TutorialsScorePointsPath", false),
    EventPart::Of<engine::Template>(EventPackageType::Resources, "won", "FinishContentWinPath"),
    EventPart::Of<engine::Template>(EventPackageType::Resources, "over", "FinishContentLosePath"),
    EventPart::Of<EventCard>(EventPackageType::Resources, "card", "WinScreenPromoWidgetScriptablePath"),
    EventPart::Of<engine::Template>(
        EventPackageType::Resources, "progress", "WinScreenWidgetContentPath", false)
        .From("events/preparation/card"),
    EventPart::Of<engine::Template>(
        EventPackageType::Resources, "progress_card", "WinScreenWidgetBasePath", false)
        .From("banners/card"),
    EventPart::Of<EventPromo>(EventPackageType::Resources, "promo", "PromoContentPath", false),
    EventPart::Of<EventAwards>(EventPackageType::Resources, "awards", "RewardsPath", false),
    EventPart::Of<engine::Template>(EventPackageType::Resources, "before_win", "BeforeWinPath", false)
        .From("events/ui/before_win"),
};

constexpr EventWords Words{
    .Tutorial = {.ScreenId = "events_tutorial_common",
        .Title = "tutorial_title",
        .Button = "ok",
        .Next = "tutorial_continue"},
    .Won = {.ScreenId = "events_finish_common",
        .LogName = "g_event_win",
        .Title = "finish_title",
        .Text = "finish_text",
        .Button = "ok"},
    .Over = {.ScreenId = "events_finish_common",
        .LogName = "g_event_time_over",
        .Title = "title",
        .Text = "completed_time_is_up",
        .Button = "ok",
        .TimeIsUp = "completed_title"},
    .Card = {.Text = "promo_widget_description_2", .Button = "widget_button_text", .IsPictureMirrored = true},
};
constexpr KindReminders Reminders{.Start = "1day",
    .SecondDay = "2day",
    .FiveLeft = "5left",
    .ThreeLeft = "3left",
    .LastDay = "1left",
    .Hour = 17,
    .LastDayNeedsProgress = false,
    .CountsWholeDays = true};

constexpr const char *KindName = "holiday", *KindVersion = "2.7.1";

bool IsWhole(const MasterConfigEvent& offer) {
    const auto report = FailuresOf(KindName, KindVersion);
    const std::string id = std::to_string(offer.Meta.EventId);
    const std::pair<bool, const char*> lacks[] = {
        {offer.SpecificConfigData.empty(), "Specific config data is null or empty"},
        {offer.Packages.empty(), "Packages are null"},
        {offer.Awards.empty(), "Awards are null"}};
    for (const auto& [isMissing, what] : lacks) {
        if (!isMissing) continue;
        report.Report("config", "no_data", "MasterConfigEvent", std::string(what) + ". EventId: " + id);
        return false;
    }
    bool isWhole = true;
    for (const auto type :
        {EventPackageType::Banner, EventPackageType::Resources, EventPackageType::Levels}) {
        if (FindPackage(offer.Packages, type)) continue;
        const std::string package(engine::NameOf(type));
        report.Report("package_" + package,
            "no_data",
            "MasterConfigEventPackage",
            "event_id:" + id + " package:" + package + " - package is null");
        isWhole = false;
    }
    return isWhole;
}

}  // namespace

const EventTypeInfo& PreparationInfo() {
    static const EventTypeInfo info{.Id = 101,
        .Name = KindName,
        .Target = "preparation",
        .Version = KindVersion,
        .OldestData = "2.7.0",
        .Switch = "events_preparation_enabled",
        .Mode = Mode,
        .Packages = {EventPackageType::Banner, EventPackageType::Resources, EventPackageType::Levels},
        .ArePackagesOneByOne = true,
        .AreBrokenPackagesFailures = true,
        .Launch = LaunchesWith::Nothing,
        .EndsWhenNotOffered = true,
        .LastPopupStays = true,
        .TakesNewDuration = true,
        .IsReportedAsSeen = true,
        .TimeOver = EventState::finished,
        .IsWhole = &IsWhole,
        .BannerRoot = "EventPreparationBannerData",
        .ResourcesRoot = "EventPreparationData",
        .Paths = {.Texts = "LocalizationTextFilesPath",
            .Colors = "ThemesProviderPath",
            .Sounds = "SoundEngineSettingsPath"},
        .Parts = Parts,
        .Windows = "events/preparation/windows",
        .TextPrefix = "um_holiday_",
        .ColorPrefix = "um_event_preparation_",
        .WinColors = "win_screen_",
        .OwnActionSheet = "_needCustomActionSheet",
        .ClickSound = "um_ev_preparation_click",
        .Music = "sounds/music/preparation",
        .BannerPlacement = "banner",
        .CardPlacement = "widget",
        .CardReport = "progress type state position stage",
        .RecordSpace = "Quellmoor.Event.Preparation.",
        .LoadingSeconds = 1,
        .Words = Words,
        .Reminders = Reminders,
        .OpenStore = [](core::LocalStorage& storage) { return std::make_unique<PreparationFiles>(storage); }};
    return info;
}

}  // namespace events::preparation
