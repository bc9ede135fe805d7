#include "events/core/life/EventFiles.h"
#include "events/core/ui/EventLooks.h"
#include "events/postcard/PostcardAnimations.h"
#include "events/postcard/PostcardEvent.h"
#include "events/postcard/PostcardProgress.h"
#include "events/postcard/cards/PostcardLook.h"
#include "ui/popups/SlidedPopUpVc.h"

namespace events::postcard {

namespace {

const EventPart Parts[] = {
    EventPart::Of<engine::Template>(EventPackageType::Banner, "banner", "BannerPhonePath")
        .From("events/ui/banner"),
    EventPart::Of<PostcardLook>(EventPackageType::Resources, "screen", "EventScreenSettingsPath"),
    EventPart::Of<ui::SlidedPages>(EventPackageType::Resources, "tutorial", "TutorialsPath"),
    EventPart::Of<EventAwards>(EventPackageType::Resources, "awards", "RewardsPath"),
    EventPart::Of<engine::Template>(EventPackageType::Resources, "over", "FinishContentLosePath"),
    EventPart::Of<engine::Template>(EventPackageType::Resources, "won", "FinishContentWinPath"),
    EventPart::Of<EventCard>(EventPackageType::Resources, "card", "WinScreenPromoWidgetScriptablePath"),
    EventPart::Of<EventPromo>(EventPackageType::Resources, "promo", "PromoContentPath", false),
    EventPart::Of<engine::Template>(EventPackageType::Resources, "given", "GivenPath", false),
    EventPart::Of<engine::Template>(EventPackageType::Resources, "before_win", "BeforeWinPath", false)
        .From("events/ui/before_win"),
};

constexpr EventWords Words{
    .Tutorial = {.ScreenId = "g_event_tutorial",
        .Title = "tutorial_title",
        .Button = "tutorial_button_ok",
        .Next = "tutorial_button_next"},
    .Won = {.ScreenId = "g_event_win",
        .Title = "finish_win_title",
        .Text = "finish_win_text",
        .Button = "finish_win_button_ok"},
    .Over = {.ScreenId = "g_event_time_over",
        .Title = "finish_lose_title",
        .Text = "finish_lose_text",
        .Button = "finish_lose_button_ok",
        .TimeIsUp = "finish_lose_timer"},
    .Gift = {.ScreenId = "g_event_reward",
        .Title = "reward_title",
        .Text = "events_gift_text"_text,
        .Button = "reward_button_ok",
        .Next = "reward_button_next"},
    .GiftBeforeEnd = "events_gift_text"_text,
};
constexpr KindReminders Reminders{.Start = "start",
    .SecondDay = "d2",
    .FiveLeft = "5l",
    .ThreeLeft = "3l",
    .LastDay = "1l",
    .LastDayFrom = 1.5,
    .OthersFrom = 7};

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
        .Parts = Parts,
        .Balance = "postcard_balance",
        .FaultsOfBalance = &FaultsOf,
        .Windows = "events/postcard/windows",
        .TextPrefix = "um_postcard_",
        .ColorPrefix = "um_ev_postcard_",
        .ClickSound = "postcard_click",
        .Music = "sounds/music/postcard",
        .RecordSpace = "Quellmoor.Events.Postcard.",
        .Words = Words,
        .Reminders = Reminders,
        .OpenStore = [](core::LocalStorage& storage) {
            InitializeAnimations();
            return std::make_unique<EventFiles<PostcardEventMetaData, PostcardProgress>>(
                storage, SaveFolder, PostcardInfo());
        }};
    return info;
}

}  // namespace events::postcard
