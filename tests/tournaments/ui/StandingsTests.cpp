#include "services/avatars/PlayerAvatars.h"
#include "tests/tournaments/TournamentGame.h"

namespace tournaments {
namespace {

struct Standings : TournamentGame {
    void BePlaced() {
        StartAnew();
        Win(3);
        KnowAll();
    }
    /// What standings explain on the first visits.
    void KnowAll() {
        Facade().TutorialSeen();
        Facade().Current()->Note(OncePerTournament::IsPromotionShownTotal);
    }
    void Look() {
        ASSERT_TRUE(OpenDeeplink());
        ASSERT_EQ(Play("wait @tournaments_leaderboards\nwait 0.3"), "");
    }
};

TEST_F(Standings, WhoHasRisenSeesTheirRowClimb) {
    BePlaced();
    Win(1, 1);
    Look();
    ASSERT_EQ(Play("wait 4\nback\nwait @main_screen\nwait 1"), "");
    Win(1, 2);
    Look();
    EXPECT_EQ(Play("expect @rows/own_row/place/plain \"29\""), "") << "where they left it";
    EXPECT_EQ(Play("wait 0.6\nexpect @rows/own_row/old_place \"29\""), "") << "the old number fades";
    EXPECT_EQ(Play("wait 4\nexpect @rows/own_row/place/disc/number \"4\""), "");
    EXPECT_EQ(Play("expect @rows/own_row/texts/rise/places \"25\""), "");
    EXPECT_EQ(Play("back\nwait @main_screen\nwait 1\ngone @art/news"), "") << "they know it now";
}

TEST_F(Standings, ABuildMayKeepTheScreenFromTurningDuringAClimb) {
    const struct {
        const char* Setting;
        bool Turns;
    } builds[] = {{"false", true}, {"true", false}};
    for (const auto& [setting, turns] : builds) {
        SCOPED_TRACE(setting);
        UseSettings(std::string("enabledAutorotation='") + setting + "'");
        Start({.Device = "tablet"});
        Settle();
        Win(3);
        Facade().TutorialSeen();
        Win(1, 1);
        Look();
        ASSERT_EQ(Play("wait 1\nexpect @promo_popup"), "");
        EXPECT_TRUE(CanTurn()) << "the list waits for the popup";
        ASSERT_EQ(Play("tap @buttons/first\nwait 6\nback\nwait @main_screen\nwait 1"), "");
        Win(1, 2);
        Look();
        EXPECT_EQ(CanTurn(), turns);
        ASSERT_EQ(Play("wait 5"), "");
        EXPECT_TRUE(CanTurn());
        Quit();
        std::filesystem::remove_all(Data());
    }
}

TEST_F(Standings, ABuildMayDrawItsOwnMedalsAndShowWhatIsInAGift) {
    const struct {
        const char *File, *Old, *New;
    } templates[] = {
        {"tournaments/place.xml", "medal=\"gold\"", "medal=\"gold\" picture=\"tournaments/medal.svg\""},
        {"tournaments/gift.xml",
            "lid=\"lid\"/>",
            "lid=\"lid\" avatar=\"avatar\"/><Node name=\"avatar\" from=\"avatars/avatar\"/>"},
    };
    std::filesystem::create_directory(Assets / "tournaments");
    for (const auto& [file, old, own] : templates) {
        std::ifstream shipped(Shipped / file);
        std::string text(std::istreambuf_iterator<char>(shipped), {});
        std::ofstream(Assets / file) << text.replace(text.find(old), std::string(old).size(), own);
    }
    BePlaced();
    Win(1, 9);  // a place on the podium, so the list begins there
    ToMenu();
    Look();
    ASSERT_EQ(Play("wait 4\nback\nwait @main_screen\nwait 1"), "");
    Look();  // the window is there already, so its rows are filled before they are visible
    const auto pictureOf = [](const char* node) {
        return engine::FindShown(node)->Get<engine::Image>()->Sprite;
    };
    const auto picture = [](const char* name) { return engine::Assets().Get<engine::Sprite>(name); };
    EXPECT_EQ(pictureOf("columns/first/place/disc"), picture("tournaments/medal.svg"));
    EXPECT_EQ(pictureOf("columns/second/place/disc"), picture("shapes/round.svg"));
    EXPECT_EQ(pictureOf("columns/first/gift/avatar/picture"),
        Game->Get<services::PlayerAvatars>().PictureOf(Facade().Standings().Boards[0].Gift));
}

TEST_F(Standings, NewsDuringAClimbWaitForTheNextVisitIfThePlayerLeaves) {
    BePlaced();
    Win(1, 1);
    Look();
    ASSERT_EQ(Play("wait 4\nback\nwait @main_screen\nwait 1"), "");
    Win(1, 2);
    Look();
    Facade().OnLevelCompleted(9);
    ASSERT_EQ(Play("wait 0.5\nback\nwait @main_screen\nwait 1"), "");
    EXPECT_EQ(Play("expect @art/news"), "");
    Look();
    EXPECT_EQ(Play("expect @rows/own_row/place/disc/number \"4\""), "");
    Facade().OnLevelCompleted(1);
    EXPECT_EQ(Play("wait 4\nexpect @columns/first/name \"You\"\nexpect @columns/first/points \"13\""), "")
        << "who stays sees them after the climb";
}

TEST_F(Standings, TheOwnRowIsAlwaysInSight) {
    StartAnew();
    ASSERT_EQ(Play("server /tournaments rivals 500"), "");
    Win(3);
    KnowAll();
    Win(1, 3);
    Look();
    EXPECT_EQ(Play("expect @own/row/texts/name \"You\""), "") << "the first look is at the podium";
    EXPECT_EQ(Play("drag 180 650 180 450 0.2\nwait 3\nexpect @rows/own_row/texts/name \"You\""), "")
        << "then it is found, and no finger stops that";
    EXPECT_EQ(Play("drag 180 250 180 650 0.1\nwait 3\nexpect @own/row/texts/name \"You\""), "");
}

TEST_F(Standings, WithoutAnAnswerTheySaySoAndClose) {
    BePlaced();
    ASSERT_EQ(Play("server /tournaments status 502"), "");
    Look();
    EXPECT_EQ(
        Play("wait 1\nexpect @popup \"No answer yet\"\ntap @buttons/first\nwait @main_screen\ngone @popup"),
        "");
}

TEST_F(Standings, TheBestThreeRiseOnThePodium) {
    BePlaced();
    Win(1, 2);
    Look();
    ASSERT_EQ(Play("wait 4\nback\nwait @main_screen\nwait 1"), "");
    Win(1, 8);
    Look();
    EXPECT_EQ(Play("wait 1.8\nexpect @rows/own_row/place/disc/number \"4\""), "") << "first to its foot";
    EXPECT_EQ(Play("wait 2\nexpect @columns/first/name \"You\"\ngone @rows/own_row"), "");
    EXPECT_EQ(
        Play("tap @columns/first/name/text/rename\nsettle\nwait @tournaments_nickname\nback\nsettle"), "");
    ASSERT_EQ(Play("back\nwait @main_screen\nwait 1"), "");
    Pass(2 * OneDay);
    Look();
    EXPECT_EQ(Play("wait 1.5\nexpect @columns/first/name \"Ярослав\""), "") << "others have gone by";
    EXPECT_EQ(Play("wait 3\nexpect @rows/own_row/texts/name \"You\""), "");
}

/// On a turned tablet the podium stands beside the list.
TEST_F(Standings, AllPlayersMayHaveRoomOnThePodium) {
    Start({.Device = "tablet", .IsLandscape = true});
    ASSERT_EQ(Play("settle\nserver /tournaments rivals 2"), "");
    Win(3);
    KnowAll();
    for (const char* place : {"third", "first"}) {
        SCOPED_TRACE(place);
        Look();
        EXPECT_EQ(Play("wait 3\nexpect @columns/" + std::string(place) +
                       "/name \"You\"\nback\nwait @main_screen\nwait 1"),
            "");
        Win(1, 9);
    }
    Look();
    Pass(3 * OneDay);
    EXPECT_EQ(Play("wait 8\nexpect @panel/title \"A medal for you\""), "");
}

TEST_F(Standings, ATurnedTabletShowsTheSamePlaces) {
    Start({.Device = "tablet"});
    ASSERT_EQ(Play("server /tournaments rivals 80\nsettle"), "");
    Win(5);
    KnowAll();
    Look();
    const std::string toTheTop = "drag 400 700 400 100 0.1\nwait 3\n";
    ASSERT_EQ(Play("wait 3\ngone @columns\n" + toTheTop + toTheTop + "expect @columns"), "");
    EXPECT_EQ(Play("turn\nwait 1\nturn\nwait 1\nexpect @columns"), "") << "the podium is back";
}

TEST_F(Standings, ASecondBoardHasItsTab) {
    BePlaced();
    Win(2);
    ASSERT_EQ(Play("server /tournaments boards 2\nserver /tournaments late 1"), "");
    Look();
    EXPECT_EQ(Play("gone @tabs\nwait 4\nexpect @rows/own_row/texts/points \"2\""), "")
        << "the makers have added it since";
    EXPECT_EQ(Play("tap @tabs \"Best level\"\nwait 3\nexpect @rows/own_row/texts/points#2 \"1\""), "");
    const BoardState best = Facade().Standings().Boards[1];
    EXPECT_EQ(best.SeenPlace, best.PlayerRow + 1);
    ASSERT_EQ(Play("back\nwait @main_screen\nwait 1"), "");
    Win(1, 6);
    Look();
    EXPECT_EQ(Play("expect @tabs \"!\""), "") << "something has happened on the other board";
    EXPECT_EQ(Play("wait 3\nback\nwait @main_screen\nwait 1\nexpect @art/news"), "") << "and still waits";
}

TEST_F(Standings, TheEndComesUnderThePlayersEyes) {
    BePlaced();
    Win(1, 99);
    Look();
    ASSERT_EQ(Play("wait 2\ndrag 180 250 180 650 0.1\nwait 3\ngone @columns\n"
                   "tap @help\nsettle\nexpect @tournaments_tutorial"),
        "");
    Game->App.Time().Advance((Facade().Standings().End - Game->App.Time().Utc).TotalSeconds() - 2);
    EXPECT_EQ(Play("wait 8\ngone @tournaments_tutorial\nexpect @panel/title \"A medal for you\""), "");
    EXPECT_EQ(Play("expect @columns/first/name \"You\""), "") << "the list has gone back to the own place";
    EXPECT_EQ(
        Play("server /tournaments clock 9\nbackground 9\nwait 9\nexpect @panel/title \"A medal for you\""),
        "")
        << "other news don't close it";
    EXPECT_EQ(Play("tap @buttons/first\nsettle\ntap @buttons/first\nwait @main_screen\nsettle"), "");
    EXPECT_EQ(Told(), "midweek running: 0");
    EXPECT_EQ(Play("expect @promo_popup"), "");
}

TEST_F(Standings, TheEndDuringAnAdIsToldAfterwards) {
    BePlaced();
    Win(1, 99);
    Game->Answer(platform::AndroidModule::Config, R"({"config":{"inter_start_delay":0}})");
    Game->Answer(platform::AndroidModule::Ads, R"({"interstitial":{"pause":0,"opensAfter":6}})");
    Look();
    ASSERT_EQ(Play("wait 5"), "");
    Game->App.Time().Advance((Facade().Standings().End - Game->App.Time().Utc).TotalSeconds() - 2);
    ASSERT_EQ(Play("tap @panel/play\nwait 5\nback"), "") << "it is too late to go back";
    ASSERT_EQ(Play("wait @native_screen\nwait 4\ntap @native_screen/card/first"), "");
    ASSERT_EQ(Play("wait @game_window"), "");
    ToMenu();
    EXPECT_EQ(Play("expect @panel/title \"A medal for you\""), "");
}

TEST_F(Standings, TheEndMayComeWhileTheyAreOnTheirWayIn) {
    BePlaced();
    Win(1, 99);
    const double left = (Facade().Standings().End - Game->App.Time().Utc).TotalSeconds();
    ASSERT_TRUE(OpenDeeplink());
    ASSERT_EQ(Play("wait 0.1\nbackground " + std::to_string(left + 1)), "");
    EXPECT_EQ(Play("wait 6\nexpect @panel/title \"A medal for you\""), "");
    EXPECT_EQ(Play("offline\ntap @buttons/first\nsettle\ntap @buttons/first\nwait @main_screen\nsettle\n"
                   "gone @tournament_banner"),
        "")
        << "nothing is left of it, though the next one can't come yet";
}

TEST_F(Standings, TheEndMayComeBeforeAnythingWasExplained) {
    StartAnew();
    Win(3);
    Win(1, 99);
    const double left = (Facade().Standings().End - Game->App.Time().Utc).TotalSeconds();
    ASSERT_TRUE(OpenDeeplink());
    ASSERT_EQ(Play("wait 0.1\nbackground " + std::to_string(left + 1)), "");
    EXPECT_EQ(Play("wait 8\nexpect @panel/title \"A medal for you\"\ntap @buttons/first\nsettle\n"
                   "tap @buttons/first\nwait @main_screen\nsettle"),
        "");
    EXPECT_FALSE(Facade().HasSeenTutorial()) << "it comes with the next one";
}

}  // namespace
}  // namespace tournaments
