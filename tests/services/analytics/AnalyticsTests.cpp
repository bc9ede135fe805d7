#include "gameplay/records/GameProfileManager.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/analytics/MarketingAnalyticsEventsSender.h"
#include "services/analytics/ScreenTracker.h"
#include "tests/platform/PlatformTest.h"

#include <stdexcept>

namespace services {
namespace {

using Analytics = platform::PlatformTest;

TEST_F(Analytics, RoundNumbersOfSolvedLevelsAreEvents) {
    core::LocalStorage storage;
    gameplay::GameProfileManager profile(storage);
    const MarketingAnalyticsEventsSender sender(profile);
    std::string told;
    for (const std::uint32_t levels : {0, 4, 10, 150, 1050}) {
        profile.SetLevelsCompleted(gameplay::GameMode::Default, levels);
        const std::string all = EventLog();
        EXPECT_EQ(all.substr(told.size()),
            levels == 10     ? "solved10\nevery5game\nevery10game\n"
            : levels == 150  ? "solved150\nevery5game\nevery10game\nevery30game\nevery50game\nevery75game\n"
            : levels == 1050 ? "every5game\nevery10game\nevery30game\nevery50game\nevery75game\n"
                             : "")
            << levels;
        told = all;
    }
}

TEST_F(Analytics, ScreensTellWhereThePlayerCameFrom) {
    ScreenTracker screens;
    for (const char* screen :
        {"main_screen", "are_you_sure_popup", "dc_calendar", "game_screen", "options"}) {
        screens.TrackWindowOpen(screen);
    }
    EXPECT_EQ(EventLog(),
        "g_screen screen=\"main_screen\"\n"
        "g_screen screen=\"are_you_sure_popup\" placement=\"main_screen\"\n"
        "g_screen screen=\"options\" placement=\"game_screen\"\n");
    EXPECT_EQ(screens.Breadcrumbs(),
        (std::deque<std::string>{"main_screen", "daily_screen", "game_screen", "options"}))
        << "a question is no place to come from";

    EXPECT_EQ(screens.FindLast({"main_screen", "win_screen", "daily_screen"}), "daily_screen");
    for (int i = 0; i < 4; ++i) screens.TrackWindowOpen("game_screen");
    EXPECT_EQ(screens.Breadcrumbs().size(), 5u);
    EXPECT_EQ(screens.FindLast({"main_screen", "win_screen", "daily_screen"}), std::nullopt);
}

TEST_F(Analytics, WhatIsKnownByNameTakesItsPlaceInTheTable) {
    static constexpr AnalyticsEvent events[] = {
        {"fair_won", "id stage segment version? *"}, {"fair_lost", "stage id"}};
    constexpr AnalyticsEvents analytics{events};
    const platform::EventParams facts{{"id", "fair"}, {"segment", 2}};
    const platform::EventParams more{{"place", "3_4"}, {"id", "another"}, {"place", "5_6"}};
    analytics.Send("fair_won", {5}, facts, more);
    analytics.Send("fair_lost", {5}, facts, more);
    EXPECT_EQ(EventLog(),
        "fair_won id=\"fair\" stage=5 segment=2 place=\"3_4\"\n"
        "fair_lost stage=5 id=\"fair\"\n");
    EXPECT_THROW(analytics.Send("fair_lost", {}, facts), std::logic_error);
    EXPECT_THROW(analytics.Send("fair_lost", {5, 6}, facts), std::logic_error);
}

}  // namespace
}  // namespace services
