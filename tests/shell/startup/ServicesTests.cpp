#include "core/localization/LocalizationController.h"
#include "gameplay/records/SystemProfileManager.h"
#include "gameplay/records/UserProfileManager.h"
#include "platform/native/QuellZendesk.h"
#include "services/popups/PopupHelper.h"
#include "services/relayout/GlobalUIUpdateNotifier.h"
#include "tests/shell/StartedGame.h"
#include "ui/sound/PlaybackController.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace shell {
namespace {

using platform::AndroidModule;

/// The services as the running game binds them.
class RunningGame : public testing::Test {
protected:
    RunningGame() { EXPECT_EQ(Game.Play("wait @game_window\nwait 2"), ""); }

    // The latest call of that name, as text.
    static std::string Latest(const std::string& method) {
        const auto& calls = engine::Bridge().Calls();
        const auto call = std::find_if(
            calls.rbegin(), calls.rend(), [&](const auto& each) { return each.Method == method; });
        return call == calls.rend() ? "" : engine::Describe(call->Arguments[0]);
    }
    StartedGame Game;
};

TEST_F(RunningGame, EachServiceHasStartedBecauseOthersMayWaitForIt) {
    for (const core::TypeKey type : core::AllContexts().GetBoundTypes()) {
        const core::BoundService service = core::AllContexts().Find(type);
        EXPECT_TRUE(!service.Starts || service.Starts->IsInitialized()) << type.FullName();
    }
    const auto* install = core::ProjectContext::GetInstance<gameplay::SystemProfileManager>();
    EXPECT_TRUE(install && install->InstallVersion() == Game.App.Device().Version())
        << "later versions ask with which one the player began";
}

TEST_F(RunningGame, ScreensHearOfAnotherRegionBeforeTheyLayOutAnew) {
    auto& notifier = Game.Get<services::GlobalUIUpdateNotifier>();
    std::string story;
    notifier.RegionHasChanged.Add(notifier, [&](platform::QuellRegion) { story += "region "; });
    notifier.LayoutUpdateRequested.Add(notifier, [&] { story += "layout "; });
    EXPECT_EQ(Game.Play("background 5\nwait 1"), "");
    EXPECT_EQ(story, "") << "nothing has changed";
    StartedGame::Answer(AndroidModule::Consent, R"({"region": 1})");
    EXPECT_EQ(Game.Play("background 5\nwait 1"), "");
    EXPECT_EQ(std::exchange(story, ""), "region layout ");
    Game.Get<gameplay::UserProfileManager>().SetIsAdsEnabled(false);
    EXPECT_EQ(story, "layout ");
}

TEST_F(RunningGame, SoundFollowsTheSettings) {
    auto& profile = Game.Get<gameplay::UserProfileManager>();
    const auto& sounds = ui::Playback();
    EXPECT_FALSE(sounds.SoundMute());
    profile.SetIsSound(false);
    EXPECT_TRUE(sounds.SoundMute());
    profile.SetIsSound(true);
    EXPECT_FALSE(sounds.SoundMute());
}

TEST_F(RunningGame, TheSupportDeskKnowsWhoWritesAndTheGameRemembersTickets) {
    auto& profile = Game.Get<gameplay::UserProfileManager>();
    EXPECT_FALSE(profile.HasAnyZendeskTickets());
    StartedGame::Answer(AndroidModule::Zendesk, R"({"unread": 3})");
    Game.App.Step(120);
    Game.Get<platform::IQuellZendesk>().RequestUnreadMessagesCount();
    Game.App.Run(0.5);
    EXPECT_TRUE(profile.HasAnyZendeskTickets());

    profile.SetIsAdsEnabled(false);
    Game.Get<core::LocalizationController>().SetLanguage("de");
    Game.Get<platform::IQuellAppController>().ContactSupport.Raise();
    const std::string ticket = Latest("ShowHelpCenter");
    EXPECT_NE(ticket.find(R"("100000000005":"de")"), std::string::npos) << ticket;
    EXPECT_NE(ticket.find(R"("100000000006":"yes")"), std::string::npos) << ticket;
}

TEST_F(RunningGame, WhereSomethingWentWrongHelpIsOneTapAway) {
    Game.Get<platform::IQuellAppController>().SetVuid("somebody");
    Game.Get<ui::IWindowsManager>().Open<ui::QuellPopupController>(
        services::PopupHelper::CreateSmthWrongPopupData(), {.IsPopup = true});
    EXPECT_EQ(Game.Play("wait 1\ntap @buttons/second"), "");
    EXPECT_EQ(Latest("ShowHelpCenter"), "") << "the click is heard first";
    EXPECT_EQ(Game.Play("wait @native_screen\nwait 0.5\ntap @native_screen/card/first\nwait 0.5\n"
                        "tap @buttons/first\nwait 1\ngone @popup"),
        "");
    const std::string ticket = Latest("ShowHelpCenter");
    for (const char* fact : {R"(02":"somebody")", R"(05":"en")", R"(06":"no")"}) {
        EXPECT_NE(ticket.find(fact), std::string::npos) << "the desk knows who writes: " << ticket;
    }
}

TEST_F(RunningGame, TheDeviceStaysAwakeOnlyWhileALevelIsPlayed) {
    auto& profile = Game.Get<gameplay::UserProfileManager>();
    const auto& device = Game.App.Device();
    EXPECT_EQ(device.Sleep, engine::SleepMode::Never);
    profile.SetIsAutolock(true);
    EXPECT_EQ(device.Sleep, engine::SleepMode::System);
    profile.SetIsAutolock(false);
    EXPECT_EQ(device.Sleep, engine::SleepMode::Never);
    EXPECT_EQ(Latest("SetAppScreen"), "game_screen");
    EXPECT_EQ(Game.Play("solve\nwait @buttons/main\nwait 3\ntap @buttons/main\nwait @main_screen"), "");
    EXPECT_EQ(device.Sleep, engine::SleepMode::System);
    EXPECT_EQ(Latest("SetAppScreen"), "main_screen");
}

}  // namespace
}  // namespace shell
