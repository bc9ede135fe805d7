#include "engine/debug/Player.h"
#include "tests/tournaments/TournamentGame.h"

namespace tournaments {
namespace {

/// What leads the player to the tournament, and where.
struct TournamentWindows : TournamentGame {
    /// Placed, with so many points, and nothing left to be told.
    void Know(int points) {
        Win(3);
        Win(1, points);
        Facade().TutorialSeen();
        Facade().Current()->Note(OncePerTournament::IsPromotionShownTotal);
        while (NextPopup() != "") {
        }
    }
    /// From the menu, until all has been shown there, and back.
    void LookAtStandings() {
        ASSERT_TRUE(OpenDeeplink());
        ASSERT_EQ(Play("wait @tournaments_leaderboards\nwait 5\nback\nwait @main_screen\nsettle"), "");
    }
    /// The main level that comes next, up to the screen after it.
    void SolveNext() {
        ASSERT_EQ(Play("tap @start\nwait @game_window\nwait 4\nsolve\nwait @buttons/next\nwait 6"), "");
        if (engine::FindShown("native_screen")) {
            ASSERT_EQ(Play("tap @native_screen/card/second\nwait 1"), "") << "a rating";
        }
    }
};

TEST_F(TournamentWindows, TheBannerSaysHowItStandsAndLeadsThere) {
    const struct {
        const char* Name;
        const char* Before;
        double Later;
        int Points;
        const char* Sees;
    } steps[] = {
        {"before the standings", "", 0, 0, "expect @tournament_banner \"Join\""},
        {"once it has begun to count", "", 0, 4, "expect @tournament_banner \"Points: 4\""},
        {"an end that the server hasn't told of",
            "offline",
            5 * OneDay,
            0,
            "expect @tournament_banner \"Results\""},
        {"the player asks, without a network",
            "",
            0,
            0,
            "tap @tournament_banner\nsettle\nexpect @middle \"You’re offline\"\ntap @buttons/first\nsettle"},
        {"and the server answers",
            "online",
            0,
            0,
            "tap @tournament_banner\nsettle\nexpect @finish_popup "
            "\"This tournament is over. In the next one, everybody starts from zero again.\"\n"
            "tap @buttons/first\nsettle\nexpect @tournament_banner \"Standings\""},
        {"nobody asked how the next one ended, and of the one after it the server has no standings",
            "server /tournaments bare 1\nbackground 3d\nsettle\nexpect @promo_popup",
            0,
            0,
            "tap @tournament_banner\nsettle\nexpect @popup \"That didn’t work\""},
    };
    StartAnew();
    for (const auto& [name, before, later, points, sees] : steps) {
        SCOPED_TRACE(name);
        if (points > 0) Know(points);
        ASSERT_EQ(Play(before), "");
        Pass(later);
        ToMenu();
        EXPECT_EQ(Play(sees), "");
    }
}

TEST_F(TournamentWindows, TheBannerMaySayThePlayersPlace) {
    const struct {
        const char* Name;
        int Points;
        const char* Sees;
    } steps[] = {
        {"in the middle",
            1,
            "expect @above/place \"28\"\nexpect @own/row/place \"29\"\nexpect @below/place \"30\""},
        {"risen", 2, "expect @own/row/place \"4\"\nexpect @own/row/rise/up/places \"25\""},
        {"the first", 90, "gone @places/above\nexpect @own/row/place \"1\"\nexpect @below/place \"2\""},
    };
    StartAnew();
    Game->Answer(platform::AndroidModule::Config, R"({"config":{"tournaments_rank_on_banner_enabled":1}})");
    Know(0);
    for (const auto& [name, points, sees] : steps) {
        SCOPED_TRACE(name);
        Win(1, points);
        ToMenu();
        EXPECT_EQ(Play(sees), "");
        LookAtStandings();
    }
}

TEST_F(TournamentWindows, TheEndComesByTheServersClock) {
    StartAnew();
    ToMenu();
    Facade().TutorialSeen();
    ASSERT_EQ(Play("server /tournaments busy 600"), "");  // it has no more to say than the time
    const struct {
        int DaysAhead;
        const char* Sees;
    } steps[] = {
        {0, "expect @tournament_banner \"2d 13h\"\ntap @tournament_banner\nwait @tournaments_calibration"},
        {1, "expect @safe_area/time/text \"1d 13h\"\nback\nwait @main_screen\nwait 1"},
        {3, "expect @tournament_banner \"Results\""},
    };
    for (const auto& [days, sees] : steps) {
        SCOPED_TRACE(days);
        const std::string ahead = "server /tournaments clock " + std::to_string(days * 24 * 3600);
        EXPECT_EQ(Play(ahead + "\nbackground 5\nsettle\n" + sees), "");
    }
}

/// One level after the other, with a server that makes trouble.
TEST_F(TournamentWindows, TheCardSaysSomethingTrueWhateverTheServerDoes) {
    const struct {
        const char* Name;
        const char* Before;
        const char* Sees;
    } levels[] = {
        {"an answer in time", "", "expect @first/number \"5\"\nexpect @header \"Standings\""},
        {"one that is late",
            "server /tournaments late 4",
            "wait 4\nexpect @first/number \"6\"\nexpect @plate/place\nexpect @header \"Standings\""},
        {"none, and the player asks again without a network",
            "server /tournaments status 502",
            "wait 3\nexpect @texts \"No answer yet\"\noffline\ntap @button/touch\nserver /tournaments fine\n"
            "online\nbackground 1h\nwait 2\nexpect @first/number \"7\"\nexpect @header \"Standings\""},
        {"no network",
            "server /tournaments fine\noffline",
            "expect @texts \"Your points are safe\"\nonline\nwait 2\ntap @button/touch\nwait 1\n"
            "expect @first/number \"8\"\ntap @button/touch\nwait @tournaments_leaderboards\nwait 4\n"
            "gone @panel/play\nback\nwait @win_screen\nwait 1"},
        {"the makers have added a second board",
            "server /tournaments boards 2",
            "expect @first/name \"Points\"\nexpect @first/number \"Place 1\"\n"
            "expect @second/name \"Best level\"\nexpect @second/number \"Place 8\""},
        {"none on a dead line, and the player asks again when the card offers it",
            "server /tournaments late 100",
            "wait @plate/offline\nserver /tournaments late 0\ntap @button/touch\nwait 2\n"
            "expect @first/name \"Points\""},
    };
    StartAnew();
    Know(4);
    Facade().Current()->ScreenSeen();
    ToMenu();
    for (const auto& [name, before, sees] : levels) {
        SCOPED_TRACE(name);
        ASSERT_EQ(Play(before), "");
        SolveNext();
        EXPECT_EQ(Play(sees), "");
        ASSERT_EQ(Play("tap @buttons/main\nwait @main_screen\nsettle"), "");
    }
}

TEST_F(TournamentWindows, TheSettingsMayNameOtherTemplatesForTheCards) {
    const struct {
        const char *Setting, *Name, *From;
    } templates[] = {
        {"baseWidgetTemplate", "own_card", "banners/card"},
        {"promoWidgetContentTemplate", "own_invitation", "banners/promo"},
        {"progressWidgetTemplate", "own_progress_card", "banners/card"},
        {"progressWidgetContentTemplate", "own_progress", "tournaments/card"},
    };
    std::string fields;
    for (const auto& [setting, name, from] : templates)
        fields += engine::Format("{0}='tournaments/{1}' ", setting, name);
    UseSettings(fields);
    for (const auto& [setting, name, from] : templates)
        std::ofstream(Assets / "tournaments" / (std::string(name) + ".xml"))
            << engine::Format("<Node from='{1}'><Node name='{0}'><Rect/></Node></Node>", name, from);
    StartAnew();
    ToMenu();
    SolveNext();
    EXPECT_EQ(Play("expect @own_card\nexpect @own_invitation"), "");
    Know(4);
    Facade().Current()->ScreenSeen();
    ToMenu();
    SolveNext();
    EXPECT_EQ(Play("expect @own_progress_card\nexpect @own_progress"), "");
}

TEST_F(TournamentWindows, AfterTheEndACardHasNoButton) {
    StartAnew();
    Know(4);
    Facade().Current()->ScreenSeen();
    ToMenu();
    SolveNext();
    ASSERT_EQ(Play("expect @first/number \"5\""), "");
    Pass(3 * OneDay);
    EXPECT_EQ(Play("wait 3\nexpect @standings_card\ngone @header/button"), "");
    // Later the next one has begun.
    EXPECT_EQ(Play("background 5d\nsettle\nexpect @first/number \"5\"\ngone @header/button"), "");
}

TEST_F(TournamentWindows, CalibrationThatNobodyFinishedClosesWithItsTournament) {
    StartAnew();
    ToMenu();
    ASSERT_EQ(Play("tap @tournament_banner\nwait @tournaments_tutorial\nwait 1\noffline"), "");
    Pass(3 * OneDay);
    EXPECT_EQ(Play("wait 3\ngone @tournaments_tutorial\ngone @tournaments_calibration"), "");
}

TEST_F(TournamentWindows, CalibrationCountsDownAndMakesRoom) {
    StartAnew();
    ToMenu();
    Facade().TutorialSeen();
    ASSERT_EQ(Play("tap @tournament_banner\nwait @tournaments_calibration\nwait 1"), "");
    for (const char* levels : {"Levels to go: 3", "Levels to go: 2", "One more level to go"}) {
        SCOPED_TRACE(levels);
        EXPECT_EQ(Play("expect @texts \"" + std::string(levels) + "\""), "");
        Win();
    }
    EXPECT_EQ(Play("expect @texts/levels \"You’re in!\""), "");
    ASSERT_EQ(Play("back\nwait @main_screen\nsettle"), "");
    EXPECT_EQ(Play("expect @panel/title \"You’re in!\"\ntap @buttons/first\nsettle"), "");
    Win();
    EXPECT_EQ(Play("gone @promo_popup"), "") << "they have been there";
}

TEST_F(TournamentWindows, TheLogHearsOfEachSessionsBannerAndHowVisitsEnd) {
    const auto told = [this](const std::string& name) {
        Texts told;
        for (const std::string& event : NewEvents()) {
            if (event.starts_with(name + " ")) told.push_back(event.substr(event.find("2.6.0\"") + 6));
        }
        return told;
    };
    StartAnew();
    Facade().TutorialSeen();
    ToMenu();
    ASSERT_EQ(told("tournaments_show_banner").size(), 1u);
    ASSERT_EQ(Play("background 5\nsettle"), "");
    EXPECT_EQ(told("tournaments_show_banner").size(), 0u);
    ASSERT_EQ(Play("background 1h\nsettle"), "");
    EXPECT_EQ(told("tournaments_show_banner").size(), 1u);

    Facade().Current()->ScreenSeen();
    SolveNext();
    ASSERT_EQ(Play("tap @button/touch\nwait @tournaments_calibration\nwait 1\nback\nwait @win_screen"), "");
    EXPECT_EQ(told("tournaments_screen_action"), Texts{" action=\"close\" screen=\"tr_calibration\""});

    ASSERT_EQ(Play("server /tournaments status 502"), "");
    StartAnew(3 * OneDay);
    ToMenu();
    ASSERT_EQ(Play("expect @tournament_banner \"Results\""), "");
    EXPECT_EQ(told("tournaments_show_banner").size(), 0u) << "it says no more than the end";
}

TEST_F(TournamentWindows, TheGameMayTakeTheBannerOutOfTheMenu) {
    UseSettings("bannersOrderPriority='0'");
    StartAnew();
    auto& tournaments = Game->Get<services::ITournamentsFacade>();
    const engine::Tracked feature;
    int shown = 0;
    tournaments.OnBannerHasBeenShown.Add(feature, [&] { ++shown; });
    EXPECT_FALSE(tournaments.IsBannerShown());
    ToMenu();
    EXPECT_TRUE(tournaments.IsBannerShown());
    const auto placeOf = [](const char* banner) { return engine::MiddleOf(*engine::FindShown(banner)).X; };
    EXPECT_LT(placeOf("tournament_banner"), placeOf("dc_banner")) << "the settings say so";

    tournaments.SetIsBannerAllowed(false);
    EXPECT_EQ(Play("settle\ngone @tournament_banner"), "");
    tournaments.SetIsBannerAllowed(true);
    EXPECT_EQ(Play("settle\nexpect @tournament_banner"), "");
    EXPECT_EQ(shown, 1) << "it is told for the first time only";
}

TEST_F(TournamentWindows, AnotherScreenOpensThemWithItsOwnTransition) {
    struct Cut final : ui::IWindowTransition {
        void Transition(engine::Node&, engine::Node& opened, ui::Callback onComplete) override {
            Opened.push_back(opened.Name);
            onComplete();
        }
        Texts Opened;
    };
    const auto cut = std::make_shared<Cut>();
    const auto open = [&](bool returnToWinScreen) {
        return Game->Get<TournamentScreens>().OpenLeaderboardWithClientTransition(cut, returnToWinScreen);
    };
    StartAnew();
    ToMenu();
    ASSERT_TRUE(open(false));
    EXPECT_EQ(Play("wait @tournaments_tutorial\nwait 1\nback\nsettle\nexpect @tournaments_calibration\n"
                   "back\nwait @main_screen\nsettle"),
        "");
    Know(4);
    ToMenu();
    SolveNext();
    NewEvents();
    ASSERT_TRUE(open(true));
    EXPECT_EQ(Play("wait @tournaments_leaderboards\nwait 4\nexpect @panel/play"), "");
    EXPECT_EQ(std::ranges::count(NewEvents(),
                  "tournaments_screen_action id=\"weekend\" module_ver=\"2.6.0\" action=\"close\" "
                  "screen=\"tr_game\""),
        1);
    EXPECT_EQ(Play("back\nwait @win_screen"), "");
    EXPECT_EQ(cut->Opened.size(), 2u);

    UseSettings("isTournamentsEnabled='false'");
    StartAnew();
    ToMenu();
    EXPECT_FALSE(open(false)) << "there are no tournaments";
}

TEST_F(TournamentWindows, WhoGoesBackBeforeTheAnswerIsLeftAlone) {
    StartAnew();
    Know(4);
    ASSERT_EQ(Play("offline"), "");
    Pass(3 * OneDay);
    ToMenu();
    ASSERT_EQ(Play("online\nserver /tournaments late 4"), "");
    for (const char* time : {"first", "second"})
        EXPECT_TRUE(Game->Get<TournamentScreens>().OpenLeaderboardWithClientTransition({}, false)) << time;
    EXPECT_EQ(Play("wait 1\nback\nwait @main_screen\nwait 1\ntap @start\nwait @native_screen\nwait 4\n"
                   "tap @native_screen/card/first\nwait @game_window\nwait 60\nexpect @game_window"),
        "");
}

TEST_F(TournamentWindows, OnATabletTheyStayAPanelAfterALevelIfAnotherScreenOpensThem) {
    Start({.Device = "tablet"});
    Settle();
    Know(4);
    Facade().Current()->ScreenSeen();
    ToMenu();
    SolveNext();
    ASSERT_EQ(Play("tap @button/touch\nwait @tournaments_standings_panel\nwait 4"), "");
    EXPECT_TRUE(Game->Get<TournamentScreens>().OpenLeaderboardWithClientTransition({}, true));
    EXPECT_EQ(Play("settle\nexpect @tournaments_standings_panel\ngone @tournaments_leaderboards"), "");
    const std::string tapBeside = "tap 20 500\nsettle\n";
    EXPECT_EQ(Play("tap @second/gift/touch\nwait 0.4\nexpect @gift_bubble\n" + tapBeside +
                   "gone @gift_bubble\nexpect @tournaments_standings_panel\n" + tapBeside +
                   "gone @tournaments_standings_panel"),
        "")
        << "a tap beside them closes one thing at a time";
}

TEST_F(TournamentWindows, AfterALevelThePointsCountUpBeforeTheRowClimbs) {
    StartAnew();
    Know(1);
    ToMenu();
    LookAtStandings();
    Win(1, 2);
    SolveNext();
    ASSERT_EQ(Play("tap @button/touch\nwait @tournaments_leaderboards"), "");
    for (const std::string points : {"2", "3", "4"}) {
        EXPECT_EQ(Play("wait 0.18\nexpect @rows/own_row/texts/points \"" + points +
                       "\"\nexpect @rows/own_row/place/plain \"29\""),
            "");
    }
    EXPECT_EQ(Play("wait 4\nexpect @columns/first/name \"You\""), "");
}

/// After each step the player swipes the game away.
TEST_F(TournamentWindows, AWholeTournamentOutlivesRestarts) {
    const struct {
        const char* Name;
        double Later;
        const char* Plays;
    } steps[] = {
        {"two levels", 0, "expect @tournament_banner \"Join\"\nwin_next 2"},
        {"their count is kept",
            0,
            "tap @tournament_banner\nsettle\nexpect @texts/levels \"One more level to go\"\n"
            "tap @panel/play\nwait @game_window\nwin_next 1"},
        {"what nobody was told yet comes now",
            0,
            "expect @panel/title \"You’re in!\"\ntap @panel/buttons/first\nsettle\noffline\nwin_next 2"},
        {"points from a train", 0, "online\nwin_next 1\nwait 8"},
        {"all of them have arrived", 0, "expect @tournament_banner \"Points: 3\""},
        {"the end",
            3 * OneDay,
            "wait @reward_page\nsettle\ntap @panel/buttons/first\nsettle\ntap @panel/buttons/first\nsettle"},
        {"it is told once, and the next one has begun",
            0,
            "gone @reward_page\nexpect @tournament_banner \"Standings\""},
    };
    StartAnew();
    ASSERT_EQ(Play("server /tournaments rivals 2"), "");
    Facade().TutorialSeen();
    for (const auto& [name, later, plays] : steps) {
        SCOPED_TRACE(name);
        StartAnew(1 + later);
        if (!engine::FindShown("main_screen")) ToMenu();  // the first start leads into a level
        ASSERT_EQ(Play(plays), "");
    }
    EXPECT_EQ(Medals().size(), 1u);
}

}  // namespace
}  // namespace tournaments
