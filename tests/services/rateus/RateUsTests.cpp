#include "core/serializer/Records.h"
#include "engine/assets/Assets.h"
#include "engine/base/Singletons.h"
#include "engine/net/Reachability.h"
#include "engine/scene/Scenes.h"
#include "platform/config/QuellConfig.h"
#include "platform/native/QuellUtils.h"
#include "services/RegisterTypes.h"
#include "services/popups/PopupTurns.h"
#include "services/rateus/RateUsController.h"
#include "tests/TempFolder.h"
#include "tests/platform/PlatformTest.h"

namespace services {
namespace {

using platform::AndroidModule;

/// Notes what is opened.
struct NotedWindows final : IRateUsUiAdapter {
    explicit NotedWindows(std::string& notes) : Notes(notes) {}
    void OpenRateWindow(RateUsAnalytics::Placement) override { Notes += "custom "; }
    void OpenFilteredRateWindow(RateUsAnalytics::Placement, RateUsNoButtonMode no) override {
        Notes += "filtered(" + std::string(engine::NameOf(no)) + ") ";
    }
    void OpenFeedbackWindow() override { Notes += "feedback "; }
    void ClosePopup() override { Notes += "closed "; }
    std::string& Notes;
};

struct RateUsRun : platform::PlatformApp {
    explicit RateUsRun(
        const RateUsConfig& defaults, const char* remote = "{}", const engine::TestApp::Options& device = {})
        : PlatformApp(device) {
        Answer(AndroidModule::Config, std::string(R"({"config":)") + remote + "}");
        Services->Bind<platform::IConfigController, platform::QuellConfig>(
            std::make_unique<platform::QuellConfig>());
        Services->Bind<platform::IQuellUtils, platform::QuellUtils>(std::make_unique<platform::QuellUtils>());
        Services->Bind(std::make_unique<core::LocalStorage>());
        Services->Bind(Turns.emplace());
        RateUs = &Services->Bind(
            std::make_unique<RateUsController>(defaults, std::make_unique<NotedWindows>(Opened)));
        App.Run(4);
    }
    /// Levels by their ends, w or l, as the game modes tell them; those after which the game asked in
    /// capitals.
    std::string Play(std::string levels) {
        for (char& level : levels) {
            Turns.emplace();  // each at a visit of its own
            const bool isWon = level == 'w';
            RateUs->LevelEnded(isWon);
            if (isWon && RateUs->ShowRateDialog(RateUsAnalytics::Placement::core)) level = 'W';
            App.Run(0.7);
            if (!engine::FindShown("native_screen")) continue;
            Opened += "device ";
            App.Tap("native_screen/card/second");
        }
        return levels;
    }
    std::string LastEvent() const {
        const std::string log = EventLog();
        return log.substr(log.rfind('\n', log.size() - 2) + 1);
    }

    std::string Opened;
    std::optional<PopupTurns> Turns;
    RateUsController* RateUs = nullptr;
};

RateUsConfig Shipped() {
    const engine::TestApp app;
    RegisterTypes();
    return engine::Assets().Copy<RateUsConfig>("settings/rate_us");
}

/// Asks at the third and the tenth win, then after every fifth.
RateUsConfig Schedule() {
    RateUsConfig config;
    config.Impressions = {3, 10};
    config.Interval = 5;
    config.ActualLevelError = config.PrevLevelError = -1;
    return config;
}

TEST(RateUs, ThePlayerIsAskedAfterTheTwelfthWin) {
    RateUsRun run(Shipped());
    EXPECT_EQ(run.Play("w"), "w");
    EXPECT_EQ(run.LastEvent(),
        "rate_us_failed game_number_complete=\"1\" reason=\"[other]\" type=\"standart\" placement=\"core\" "
        "module_ver=\"1.11.2\"\n");
    EXPECT_EQ(run.Play("wwwwwwwwwww"), "wwwwwwwwwwW");
    EXPECT_EQ(run.RateUs->Controller().LastShowSuccess(), 12);
    EXPECT_EQ(run.LastEvent(),
        "rate_us_display game_number_complete=\"12\" type=\"standart\" placement=\"core\" "
        "module_ver=\"1.11.2\" reason=\"planned\"\n");
}

TEST(RateUs, TheScheduleCanBeChangedFromAfar) {
    const struct {
        const char* Name;
        const char* Remote;
        const char* Levels;
    } cases[] = {
        {"as it stands", "{}", "wwWwwwwwwWwwwwWwwwwW"},
        {"out of order", R"({"rate_us_impression":"4, 2","rate_us_interval":0})", "wWwWwwwwwwwwwwwwwwww"},
        {"left empty", R"({"rate_us_impression":""})", "wwWwwwwwwWwwwwWwwwwW"},
        {"unreadable", R"({"rate_us_impression":"4,soon"})", "wwWwwwwwwWwwwwWwwwwW"},
        {"off", R"({"rate_us_enabled":0})", "wwwwwwwwwwwwwwwwwwww"},
        {"a break after each question", R"({"rate_us_days_after_rate":1})", "wwWwwwwwwwwwwwwwwwww"},
    };
    for (const auto& [name, remote, levels] : cases) {
        SCOPED_TRACE(name);
        RateUsRun run(Schedule(), remote);
        EXPECT_EQ(run.Play(std::string(20, 'w')), levels);
        EXPECT_EQ(run.EventLog().find("game_handled_exception"), std::string::npos) << run.LastEvent();
    }
}

TEST(RateUs, ABadMomentWaitsForABetterOne) {
    RateUsConfig config = Schedule();
    config.ActualLevelError = config.PrevLevelError = 0;
    config.PrevLevelCounted = 1;
    RateUsRun run(config, R"({"rate_us_days_after_crash":2})");
    EXPECT_EQ(run.Play("wwlw"), "wwlw");
    EXPECT_EQ(run.Play("w"), "w");
    EXPECT_NE(run.LastEvent().find("[previous_level_failed]"), std::string::npos) << run.LastEvent();
    run.Answer(AndroidModule::Ads, R"({"lastCrash":3600})");
    EXPECT_EQ(run.Play("w"), "w");
    EXPECT_NE(run.LastEvent().find("[crash]"), std::string::npos) << run.LastEvent();
    run.Answer(AndroidModule::Ads, R"({"lastCrash":200000})");
    engine::SetReachability(engine::Reach::None);
    EXPECT_EQ(run.Play("w"), "w");
    EXPECT_NE(run.LastEvent().find("[no_internet]"), std::string::npos) << run.LastEvent();
    engine::SetReachability(engine::Reach::Local);
    EXPECT_EQ(run.Play("llwww"), "llwwW") << "it was time before the losses, no longer after them";
}

TEST(RateUs, WhenTheDeviceHasAskedTheGameDoesNotAskTheSameDay) {
    RateUsConfig config = Schedule();
    config.DaysAfterRate = 1;
    RateUsRun run(config);
    core::ProjectContext::GetInstance<platform::IQuellUtils>()->ShowRateDialog(0);
    run.App.Run(0.5);
    run.App.Tap("native_screen/card/second");
    EXPECT_EQ(run.Play("www"), "www");
    run.App.Time().Utc = run.App.Time().Utc + engine::Duration::Days(1);
    EXPECT_EQ(run.Play("w"), "W");
}

TEST(RateUs, TheConfigurationChoosesWhatAsks) {
    const struct {
        const char* Remote;
        const char* Opened;  // at three questions
    } cases[] = {
        {"{}", "device device device "},
        {R"({"rate_us_custom_ui":1})", "custom custom custom "},
        {R"({"rate_us_custom_ui":2,"rate_us_no_button_mode":2})",
            "filtered(openFeedbackPopup) filtered(openFeedbackPopup) filtered(openFeedbackPopup) "},
        {R"({"rate_us_custom_ui":3})", "filtered(default) device device "},
        {R"({"rate_us_custom_ui":4})", "device filtered(default) filtered(default) "},
        {R"({"rate_us_custom_ui":77})", "device device device "},
    };
    for (const auto& [remote, opened] : cases) {
        SCOPED_TRACE(remote);
        RateUsConfig config = Schedule();
        config.Impressions = {1, 2, 3};
        RateUsRun run(config, remote);
        EXPECT_EQ(run.Play("www"), "WWW");
        EXPECT_EQ(run.Opened, opened);
        const bool isFiltered = std::string(opened).ends_with("filtered(default) ");
        EXPECT_EQ(run.LastEvent().find("type=\"filtred\"") != std::string::npos,
            isFiltered || std::string(opened).starts_with("filtered(open"))
            << run.LastEvent();
    }
}

TEST(RateUs, WhoHasRatedIsLeftInPeace) {
    RateUsRun run(Schedule());
    run.RateUs->Controller().SetAsRated();
    EXPECT_EQ(run.Play("wwwwwwwwww"), "wwwwwwwwww");
    EXPECT_FALSE(run.RateUs->ShowRateDialogForced(RateUsAnalytics::Placement::core));
}

TEST(RateUs, WhatOlderVersionsCountedGoesOn) {
    const TempFolder folder;
    {
        const engine::TestApp older({.Data = folder.Path()});
        core::StoredPrefsDataProvider values;
        values.SetValue("rate_showing_count", 3);
        values.SetValue("rate_actual_impression_index", 0);
        values.SetValue("rate_actual_level_fail_array", std::string(R"({"Array":[0,2,0]})"));
        values.ForceSave();
    }
    for (const char* levels : {"W", "w"}) {  // the third win; and in the next run nothing is counted anew
        RateUsRun run(Schedule(), "{}", {.Data = folder.Path()});
        EXPECT_EQ(run.Play("w"), levels);
    }
}

TEST(RateUs, WhatTheGameCountedByItselfIsTakenOverOnce) {
    const TempFolder folder;
    int wins = 2;  // before this module came
    for (const char* run : {"the first", "the next"}) {
        SCOPED_TRACE(run);
        RateUsRun game(Schedule(), "{}", {.Data = folder.Path()});
        for (int told = 0; told < 2; ++told) {
            game.RateUs->Controller().MigrateFromCustomRate({.SuccessCounter = 2});
            EXPECT_EQ(game.RateUs->Controller().SuccessCounter(), wins);
            game.Play("w");
            ++wins;
        }
    }
}

TEST(RateUs, TheStoreMayNotOpen) {
    RateUsRun run(Schedule());
    EXPECT_TRUE(run.RateUs->OpenAppInStore());
    run.Answer(AndroidModule::RateUsHelper, R"({"hasStore":false})");
    EXPECT_FALSE(run.RateUs->OpenAppInStore());
}

TEST(RateUsData, KeepsItsStoredForm) {
    const auto bytes = core::WriteRecord(RateUsData());
    ASSERT_TRUE(bytes);
    EXPECT_EQ(bytes->size(), 62u);
}

}  // namespace
}  // namespace services
