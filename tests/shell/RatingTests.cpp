#include "engine/base/Log.h"
#include "engine/run/App.h"
#include "engine/scene/Scenes.h"
#include "services/rateus/RateUsController.h"
#include "tests/FeatureTest.h"

#include <algorithm>

namespace screens {
namespace {

/// The first win is the moment for a question.
struct Rating : FeatureTest {
    void WinALevel(const std::string& remote, const char* language = "en") {
        Start({.Language = language});
        Game->Answer(platform::AndroidModule::Config,
            R"({"config":{"rate_us_impression":"1","rate_us_prev_level_error":-1,)" + remote + "}}");
        ASSERT_EQ(Play("wait @game_window\nwait 4\nsolve\nwait @buttons/next\nwait 3"), "");
    }
    int Count(const std::string& part) {
        const auto events = NewEvents();
        return static_cast<int>(std::ranges::count_if(
            events, [&](const std::string& event) { return event.find(part) != event.npos; }));
    }
};

TEST_F(Rating, WhoLikesTheGameLessIsAskedForALetter) {
    WinALevel(R"("rate_us_custom_ui":2,"rate_us_no_button_mode":2)");
    EXPECT_EQ(
        Play(
            "expect @panel/title \"Enjoying the game?\"\nback\nwait 1\nexpect @buttons/yes\ntap @buttons/no\n"
            "wait @field\nwait 1\ntap @field\nwait 0.5\ntype \"Longer\"\nwait 0.5\ntap "
            "@buttons/send\nsettle\n"
            "gone @field\nexpect @buttons/next"),
        "");
    EXPECT_EQ(Count("rate_us_action game_number_complete=\"1\" type=\"f"), 2)
        << "for the stars and the letter";
    EXPECT_EQ(Play("tap @buttons/next\nwait @game_window"), "");
}

TEST_F(Rating, WhoLikesItLessMayBeLedToTheSupportDesk) {
    WinALevel(R"("rate_us_custom_ui":2,"rate_us_no_button_mode":1)");
    EXPECT_EQ(Play("tap @buttons/no\nwait 1\nexpect @native_screen/card/title \"New question\"\n"
                   "tap @card/first\nwait 1\ntap @buttons/next\nwait @game_window"),
        "");
}

TEST_F(Rating, WhoLikesItIsAskedOnce) {
    WinALevel(R"("rate_us_custom_ui":2)");
    EXPECT_EQ(
        Play("tap @buttons/yes\nwait 2\nexpect @native_screen\ntap @card/first\nwait 1\ntap @buttons/next\n"
             "wait @game_window\nwait 4\nsolve\nwait @buttons/next\nwait 3\ngone @buttons/yes"),
        "");
    EXPECT_NE(Play("ask_rating core"), "") << "there is nothing to ask";
}

TEST_F(Rating, WhoHurriesOnIsAskedOnTheWay) {
    Start();
    Game->Answer(platform::AndroidModule::Config, R"({"config":{"rate_us_impression":"1"}})");
    EXPECT_EQ(Play("wait @game_window\nwait 4\nsolve\nwait @win_screen\nwait 1.6\n"
                   "tap @buttons/next\nwait @native_screen\nback\nwait @game_window\nwait 4\n"
                   "solve\nwait @buttons/next\nwait 3\ngone @native_screen"),
        "");
}

TEST_F(Rating, ARowCanAskAtAnyTimeUntilThePlayerHasRated) {
    using enum services::RateUsAnalytics::Placement;
    Start();
    ASSERT_EQ(Play("wait @game_window\nwait 4"), "");
    auto& rateUs = Game->Get<services::RateUsController>();
    rateUs.OpenFilteredRateWindow(custom_3);
    EXPECT_EQ(Play("wait 1\ntap @buttons/no\nsettle\ngone @buttons/no"), "");
    EXPECT_EQ(Count("type=\"filtred\" action=\"1-4 stars\" placement=\"custom_3\" module_ver=\"1.11.2\" "
                    "scenario=\"feedback\""),
        1);
    rateUs.OpenRateWindow(todaysgoals);
    EXPECT_EQ(Play("wait 1\nexpect @buttons/yes"), "");
    rateUs.ClosePopup();
    EXPECT_EQ(Play("settle\ngone @buttons/yes"), "");
    EXPECT_FALSE(rateUs.Controller().AlreadyRated());
    rateUs.OpenRateWindow(todaysgoals);
    EXPECT_EQ(Play("wait 1\ntap @buttons/yes\nsettle"), "");
    EXPECT_TRUE(rateUs.Controller().AlreadyRated());
    EXPECT_EQ(Count("type=\"custom\" action=\"yes\" placement=\"todaysgoals\""), 1);
}

TEST_F(Rating, TheServerBringsWordsThatTheGameLacks) {
    const struct {
        const char *Language, *Title;
    } cases[] = {{"fr", "Vous aimez le jeu\u00A0?"}, {"th", "ชอบเกมนี้ไหม"}, {"de", "Gefällt dir das Spiel?"}};
    for (const auto& [language, title] : cases) {
        SCOPED_TRACE(language);
        WinALevel(R"("rate_us_custom_ui":1)", language);
        EXPECT_EQ(Play("expect @panel/title \"" + std::string(title) + "\""), "");
        std::filesystem::remove_all(Data());
    }
}

TEST_F(Rating, ItIsAskedInTheLanguageThatWasChosenForIt) {
    Start({.Language = "en"});
    Game->Answer(platform::AndroidModule::Config, R"({"config":{"rate_us_custom_ui":1}})");
    ASSERT_EQ(Play("wait @game_window\nwait 3\nrating_language it"), "");
    Restart();
    Settle();
    Game->Answer(platform::AndroidModule::Config, R"({"config":{"rate_us_custom_ui":1}})");
    EXPECT_EQ(Play("wait 1\nask_rating core\nwait 1\nexpect @panel/title \"Ti piace il gioco?\"\ntap "
                   "@buttons/no\nwait 1\n"
                   "rating_language\nask_rating core\nwait 1\nexpect @panel/title \"Enjoying the game?\""),
        "");
}

TEST_F(Rating, ItsLanguageMayBeChosenBeforeAllElse) {
    Start({.Language = "en"});
    EXPECT_EQ(Play("rating_language it\nwait @game_window\nwait 3"), "");
    Game->Answer(platform::AndroidModule::Config, R"({"config":{"rate_us_custom_ui":1}})");
    EXPECT_EQ(Play("wait 1\nask_rating core\nwait 1\nexpect @panel/title \"Ti piace il gioco?\""), "");
}

TEST_F(Rating, WithoutTheServerTheGamesOwnWordsServe) {
    Server.SetFaults("/api/v2", {{.Status = 503}}, true);
    WinALevel(R"("rate_us_custom_ui":1)", "fr");
    EXPECT_EQ(Play("expect @panel/title \"Enjoying the game?\""), "");
}

// Names are written with letters that everyday texts don't need.
TEST_F(Rating, AChinesePlayersFontsHaveAllLetters) {
    Start({.Language = "zh"}, {.Open = "rate_us_feedback"});
    std::vector<std::string> missing;
    engine::Log().Message.Add(
        engine::App::Current(), [&](engine::LogKind, const std::string& text, const std::string&) {
            if (text.find("the font has no") != text.npos) missing.push_back(text);
        });
    ASSERT_EQ(Play("wait @field\nwait 1\ntap @field\nwait 0.5\ntype \"镕\"\nwait 0.5"), "");
    EXPECT_EQ(missing, std::vector<std::string>());
}

}  // namespace
}  // namespace screens
