#include "services/avatars/PlayerAvatars.h"
#include "tests/tournaments/TournamentGame.h"
#include "tournaments/ui/popups/TournamentPopups.h"

namespace tournaments {
namespace {

constexpr std::uint32_t Kite = 18;

struct Popups : TournamentGame {
    /// Placed, told so, and invited.
    void BePlaced() {
        StartAnew();
        Win(3);
        while (NextPopup() != "") {
        }
        Facade().TutorialSeen();
    }
    /// So many points in the weekend's tournament, and it is over.
    void PlayToTheEnd(int points) {
        BePlaced();
        Win(1, points);
        StartAnew(3 * OneDay);
    }
    /// Events of popups, without what all of them have.
    Texts Told() {
        Texts told;
        for (std::string& event : NewEvents()) {
            if (!event.starts_with("tournaments_screen") && !event.starts_with("tournaments_name")) continue;
            const std::string common = " id=\"weekend\" module_ver=\"2.6.0\"";
            if (const auto at = event.find(common); at != std::string::npos) event.erase(at, common.size());
            told.push_back(event.substr(std::string("tournaments_").size()));
        }
        return told;
    }
};

TEST_F(Popups, TheEndHandsOverMedalAndAvatar) {
    PlayToTheEnd(99);
    NewEvents();
    ToMenu();
    ASSERT_EQ(Play("expect @panel/title \"A medal for you\"\nexpect @reward_page/picture"), "");
    EXPECT_EQ(Medals(), Texts{"202608161"}) << "theirs as soon as told";
    EXPECT_EQ(Play("back\nsettle\ntap @buttons/first\nsettle\nexpect @panel/title \"A new picture\""), "")
        << "the back key closes nothing that is won";
    EXPECT_EQ(Play("tap @buttons/first\nsettle\ngone @reward_popup"), "");
    EXPECT_EQ(Game->Get<services::PlayerAvatars>().Worn(), Kite);
    EXPECT_EQ(TournamentGame::Told(), "midweek running: 0") << "the next one has begun";
    EXPECT_EQ(Told(),
        (Texts{"screen screen=\"tr_event_reward\" placement=\"main_screen\"",
            "screen_action action=\"collect\" screen=\"tr_event_reward\"",
            "screen screen=\"tr_avatar_reward\" placement=\"main_screen\"",
            "screen_action action=\"apply_avatar\" screen=\"tr_avatar_reward\"",
            "screen id=\"midweek\" module_ver=\"2.6.0\" screen=\"tr_promo_popup\" "
            "placement=\"main_screen\""}));
}

TEST_F(Popups, APackagesOwnFormShowsTheWonPicture) {
    BePlaced();
    ToMenu();
    const struct {
        const char *Name, *Form;
    } cases[] = {
        {"around it", "<Node name='own'><Node name='avatar' from='avatars/avatar'/></Node>"},
        {"the picture alone", "<Node name='avatar' from='avatars/avatar'/>"},
    };
    for (const auto& [name, form] : cases) {
        SCOPED_TRACE(name);
        const auto own = engine::ReadTemplate(form, "award_avatar");
        ASSERT_TRUE(own) << own.Fault();
        PopupState result{PopUpType::EventEnded, Standings(), {}, {Kite}};
        result.Standings.Look.AvatarAward = *own;
        ASSERT_TRUE(Show(Facade(), result));
        ASSERT_EQ(Play("settle\nexpect @avatar/picture"), "");
        EXPECT_EQ(engine::FindShown("avatar/picture")->Get<engine::Image>()->Sprite,
            Game->Get<services::PlayerAvatars>().PictureOf(Kite));
        ASSERT_EQ(Play("tap @buttons/second\nsettle"), "");
    }
}

TEST_F(Popups, TheNextTournamentBeginsHoweverTheResultGoes) {
    const struct {
        const char* Name;
        const char* Way;
    } cases[] = {
        {"with its scene, from the medals", ""},
        {"with its scene, from the avatars", "tap @buttons/first\nsettle"},
    };
    for (const auto& [name, way] : cases) {
        SCOPED_TRACE(name);
        PlayToTheEnd(99);
        ToMenu();
        ASSERT_EQ(Play(way), "");
        ASSERT_TRUE(engine::FindShown("reward_popup"));
        ToMenu();
        EXPECT_EQ(Play("gone @reward_popup"), "");
        EXPECT_EQ(TournamentGame::Told(), "midweek running: 0");
        StartAnew(4 * OneDay);
    }
}

TEST_F(Popups, WhoeverIsKilledHasMedalAndPictureOnce) {
    PlayToTheEnd(99);
    Game.reset();
    for (const int milliseconds : {0, 3, 10, 30, 200}) {
        SCOPED_TRACE(std::to_string(milliseconds) + " ms after the medal was seen");
        const TempFolder data;
        (void)engine::RunProcess({"cp", "-a", Data() + "/.", data.Path()});
        DieInProgram(data.Path(),
            "wait @reward_popup\ndie " + std::to_string(milliseconds),
            {"--open", "main_screen"});
        Start({.Data = data.Path()});
        Settle();
        const std::string next = NextPopup();
        EXPECT_TRUE(next == "promo" || (next == "won gold avatar 18" && milliseconds < 100)) << next;
        EXPECT_EQ(Medals(), Texts{"202608161"});
        EXPECT_TRUE(Game->Get<services::PlayerAvatars>().Owns(Kite));
        EXPECT_EQ(TournamentGame::Told(), "midweek running: 0");
    }
}

TEST_F(Popups, AnInvitationLeadsInAndEndsWithItsTournament) {
    UseSettings("popUpSortingOrder='-1' screenSortingOrder='-1'");  // as without these settings
    StartAnew();
    Win(3);
    Facade().PopupShown(PopUpType::CalibrationPassed);
    Facade().Refresh();
    Facade().TutorialSeen();
    ToMenu();
    ASSERT_EQ(Play("expect @promo_popup/middle/panel/title \"Weekend tournament\""), "");
    ASSERT_EQ(
        Play("background 3d\nsettle\nexpect @promo_popup/middle/panel/title \"Midweek tournament\""), "");
    EXPECT_EQ(Play("tap @buttons/first\nwait @tournaments_leaderboards"), "");
}

TEST_F(Popups, ANicknameNeedsLettersAndStays) {
    BePlaced();
    Facade().Current()->Note(OncePerTournament::IsPromotionShownTotal);
    NewEvents();
    ASSERT_TRUE(OpenDeeplink());
    ASSERT_EQ(Play("settle\ntap @name/rename\nsettle\ntap @panel/save\nsettle"), "");
    ASSERT_TRUE(engine::FindShown("tournaments_nickname")) << "nothing was typed";
    ASSERT_EQ(Play("tap @panel/field\ntype 😀❤️\nsettle\ntap @panel/save\nsettle"), "");
    ASSERT_TRUE(engine::FindShown("tournaments_nickname")) << "nothing of it could be shown";
    ASSERT_EQ(Play("tap @panel/field\ntype Ada\nsettle\ntap @panel/save\nsettle\n"
                   "expect @own/row/texts/name \"Ada\"\n"
                   "tap @name/rename\nsettle\nexpect @panel/field/hint \"Ada\"\n"
                   "tap @panel/field\ntype \u3000\nsettle\ntap @panel/save\nsettle\n"  // a Chinese space
                   "back\nback\nsettle"),
        "");
    EXPECT_EQ(Told(),
        (Texts{"screen screen=\"tr_screen\" placement=\"deeplink\"",
            "screen screen=\"tr_change_nickname_popup\" placement=\"tr_screen\"",
            "name_change skill_group=0 time_zone=11",
            "screen screen=\"tr_change_nickname_popup\" placement=\"tr_screen\"",
            "screen_action action=\"close\" screen=\"tr_change_nickname_popup\""}));
    StartAnew();
    EXPECT_EQ(Facade().Nickname(), "Ada");
}

TEST_F(Popups, GiftsFlyToTheirRowsAndOpen) {
    BePlaced();
    Win(1, 2);  // the own row is near the podium, so the list needn't scroll to it
    ASSERT_TRUE(OpenDeeplink());
    ASSERT_EQ(Play("settle\nexpect @panel/text \"The top 6 win this picture.\""), "");
    ASSERT_EQ(Play("tap @buttons/first\nwait 1.6\ntap @third/gift/touch\nwait 0.4\n"
                   "expect @gift_bubble/card/medal_place/medal/picture\n"
                   "tap @second/gift/touch\nwait 0.4\nexpect @gift_bubble\n"
                   "tap @second/gift/touch\nwait 0.4\ngone @gift_bubble\n"
                   "wait 2\nexpect @rows/own_row/texts/name \"You\""),
        "");
}

}  // namespace
}  // namespace tournaments
