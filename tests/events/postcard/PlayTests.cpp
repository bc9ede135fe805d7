#include "engine/assets/Pack.h"
#include "engine/draw/Sprite.h"
#include "events/core/api/EventsController.h"
#include "events/core/reports/EventReminders.h"
#include "events/postcard/PostcardAnimations.h"
#include "gameplay/records/GameProfileManager.h"
#include "services/modes/IGameScreens.h"
#include "tests/FeatureTest.h"
#include "ui/sound/PlaybackController.h"

namespace events::postcard {

namespace {

/// The event that ships, as a player meets it: from the local server into the menu, then its cards.
class SeaMail : public FeatureTest {
protected:
    void Meet() {
        Start();
        EXPECT_EQ(Play("server /liveops only sea_mail"), "");
        Restart();
        Settle();
        Game->Get<gameplay::GameProfileManager>().SetLevelsCompleted(gameplay::GameMode::Default, 50);
        ToMenu();
    }
    void ToMenu() {
        services::Screens().OpenMenu();
        Settle();
    }
    /// How far the makers see a newcomer get.
    static std::string FirstSteps(const std::vector<std::string>& log) {
        std::string steps;
        for (const std::string& event : log) {
            const std::size_t step = event.find("step=\"") + 6;
            if (event.starts_with("lo_onboarding"))
                steps += event.substr(step, event.find('"', step) - step) + " ";
        }
        return steps;
    }
    static std::string Music() {
        std::string all;
        for (const std::string piece : {"game", "map", "postcard", "preparation"}) {
            if (ui::Playback().GetPlayingSounds("music_" + piece) > 0) all += piece;
        }
        return all;
    }
    LiveEvent* Event() {
        for (const auto& event : Game->Get<EventsController>().Events()) {
            if (event && event->Info().Name == "postcard") return event.Get();
        }
        return nullptr;
    }
};

}  // namespace

TEST_F(SeaMail, InvitesOnce) {
    Meet();
    EXPECT_EQ(Play("expect @panel/title \"Sea mail\"\ntap @panel/cross"), "");
    EXPECT_EQ(EventReminders(Game->Get<EventsController>()).GetNotifications().size(), 4u)
        << "a week is just long enough for them";
    Settle();
    Restart(3600);
    Settle();
    ToMenu();
    EXPECT_EQ(Play("gone @panel/title"), "");
    // The cards after a level go on inviting, until the time is over.
    EXPECT_EQ(Play("win_next 1\nwait 4\nexpect @cards/list \"Set sail\"\ntap @buttons/next"), "");
    EXPECT_EQ(Play("wait 4\nbackground 8d\nwait 2\nsolve\nwait 5\ngone @cards/list \"Set sail\""), "");
}

TEST_F(SeaMail, LevelsAreWonInAnyOrderUntilTheTimeIsUp) {
    Meet();
    EXPECT_EQ(Play("tap @buttons/first\nwait 3"), "");
    EXPECT_EQ(Music(), "postcard");
    EXPECT_EQ(Play("tap @bottom/next\nwait 1\ntap @bottom/next\nwait 1\ntap @bottom/next\nwait 1"), "");
    // Taps on a cell only choose its level. The button plays it.
    EXPECT_EQ(Play("tap @cell_7\nwait 1\ntap @cell_7\nwait 1\ntap @play"), "");
    EXPECT_EQ(Play("wait 4\nsolve\nwait 3\ntap @buttons/continue\nwait 3"), "");
    EXPECT_EQ(Play("expect @counter/text \"1/9\"\ngone @cell_7"), "");
    const auto log = NewEvents();
    EXPECT_EQ(FirstSteps(log), "1.3 2 3 3.1 3.2 3.3 4 5 6 ");
    for (const std::string& event : log) EXPECT_FALSE(event.starts_with("game_handled_exception")) << event;
    EXPECT_EQ(Music(), "postcard") << "also behind its levels";
    ToMenu();
    EXPECT_EQ(Play("wait 3"), "");
    EXPECT_EQ(Music(), "game");

    Restart();
    Settle();
    EXPECT_EQ(Play("event postcard\nexpect @counter/text \"1/9\"\ngone @cell_7"), "");
    // The event ends while a level is played: it may be finished, then the event says good-bye.
    EXPECT_EQ(Play("tap @cell_3\nwait 1\ntap @play\nwait 4\nbackground 8d\nwait 2\nsolve\nwait 3"), "");
    EXPECT_EQ(Play("tap @buttons/continue\nwait 3\nexpect @panel/title \"Back in port\""), "");
    EXPECT_EQ(Play("tap @buttons/first\nwait 3"), "");
    EXPECT_TRUE(!Event() || !Event()->CanShowBanner());
}

/// Other builds animate pictures of the event's package.
TEST_F(SeaMail, TellsOthersWhenItsPicturesCanBeUsed) {
    struct Animations final : IPostcardAnimationsController {
        void Initialize(const EventsController& packages) override {
            Packages = &packages;
            Told += "hello ";
        }
        void OnResourcePackValidated(std::uint32_t event, std::uint32_t, std::uint32_t version) override {
            const auto files = Packages->Find(107, event)->Content().Files(EventPackageType::Resources);
            Told += files && files->Get<engine::Sprite>("art/whale.svg") ? "whale " : "nothing ";
            Version = version;
        }
        void OnResourcePackUtilized(std::uint32_t, std::uint32_t, std::uint32_t version) override {
            Told += version == Version ? "gone " : "another one is gone ";
        }
        const EventsController* Packages = nullptr;
        std::uint32_t Version = 0;
        std::string Told;
    } animations;
    Start();
    EXPECT_EQ(Play("server /liveops only sea_mail"), "");
    Restart();
    core::ContextBase build;
    build.Bind<IPostcardAnimationsController>(animations);
    core::ProjectContext::RegisterContext(build);
    Settle();
    Game->Get<gameplay::GameProfileManager>().SetLevelsCompleted(gameplay::GameMode::Default, 50);
    ToMenu();
    EXPECT_EQ(animations.Told, "hello whale ");
    Event()->Remove();
    EXPECT_EQ(animations.Told, "hello whale gone ");
    core::ProjectContext::UnregisterContext(build);
}

}  // namespace events::postcard
