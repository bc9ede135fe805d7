#include "core/data/ApplicationUtils.h"
#include "core/storage/SavedRecord.h"
#include "engine/base/Singletons.h"
#include "engine/data/FolderLock.h"
#include "engine/data/Paths.h"
#include "engine/run/Tasks.h"
#include "gameplay/levels/CoreGameGameProgress.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "gameplay/records/UserProfileManager.h"
#include "platform/native/IQuellAppController.h"
#include "tests/TempFolder.h"
#include "tests/shell/StartedGame.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace shell {
namespace {

using Note = core::SavedRecord<gameplay::GameTimeData>;

TEST(Saving, WhoSavesWhenTheSessionMayStopIsInTime) {
    const TempFolder folder;
    {
        StartedGame game({.Data = folder.Path()});
        ASSERT_EQ(game.Play("wait @game_window"), "");
        Note note(game.Get<core::LocalStorage>(), "com.quellmoor.test", "note");
        game.Get<platform::IQuellAppController>().SessionStateChanged.Add(
            note, [&](platform::QuellSessionState state) {
                if (state == platform::QuellSessionState::may_stop) note->Seconds = 77, note.Save();
            });
        game.App.Device().Quit();
        note->Seconds = 78;  // never saved
    }
    const StartedGame later({.Data = folder.Path()});
    core::LocalStorage storage;
    EXPECT_EQ(Note(storage, "com.quellmoor.test", "note")->Seconds, 77u);
}

TEST(Saving, ABuildChoosesHowManyOlderCopiesItKeeps) {
    const TempFolder assets;
    StartedGame game({}, {}, [&](engine::TestApp&) {
        std::string services = *engine::Files().Read(engine::Paths().Shipped / "ProjectContext.xml");
        const std::string shipped = "backupsToKeep=\"2\"";
        services.replace(services.find(shipped), shipped.size(), "backupsToKeep=\"4\"");
        engine::Paths().ShippedFirst = assets.Path();
        EXPECT_TRUE(engine::Files().Write(assets.Path() + "/ProjectContext.xml", services));
    });
    Note note(game.Get<core::LocalStorage>(), "com.quellmoor.test", "note");
    for (int i = 0; i < 9; ++i) note.Save();
    const engine::Path folder = core::ApplicationUtils::OpsSaveDirectory() / "com.quellmoor.test";
    EXPECT_EQ(engine::Files().List(folder, "note_back??").size(), 5u);
}

TEST(Saving, WhoDeletesTheirDataBeginsAnewAlsoIfALevelIsBegunBefore) {
    const TempFolder folder;
    StartedGame game({.Data = folder.Path()});
    ASSERT_EQ(game.Play("wait @game_window\nwait 4\nsolve\nwait @buttons/next\nwait 3\ntap @buttons/next\n"
                        "wait @game_window\nwait 4\nrelease"),
        "");
    const engine::Path download = core::ApplicationUtils::OpsResources() / "feature" / "picture";
    ASSERT_TRUE(engine::Files().Write(download, "of the player's cup"));
    bool isDone = false;
    game.Get<platform::IQuellAppController>().RemoveUserData.Raise([&] { isDone = true; });
    EXPECT_TRUE(isDone);
    game.Get<platform::IQuellAppController>().UserDataRemoved.Raise();
    const auto& profile = game.Get<gameplay::GameProfileManager>();
    const auto& progress = game.Get<gameplay::CoreGameGameProgress>();
    EXPECT_EQ(profile.TotalLevelsCompleted(), 0u);
    EXPECT_TRUE(progress.CompletedLevelsIds().empty());
    EXPECT_EQ(game.Play("wait 4\nexpect @tooltip/text\nsolve\nwait @buttons/next"), "") << "the first lesson";
    EXPECT_FALSE(engine::Files().Exists(download)) << "what was downloaded goes, too";
    EXPECT_EQ(profile.TotalLevelsCompleted(), 1u);
    EXPECT_EQ(progress.CompletedLevelsIds(), std::vector{1});
}

TEST(Saving, WhoDeletesTheirDataInTheOptionsOfALevelBeginsAnewAlsoAfterAKill) {
    const TempFolder folder;
    {
        StartedGame game({.Data = folder.Path()});
        ASSERT_EQ(
            game.Play("wait @game_window\nwait 4\nsolve\nwait @buttons/next\nwait 3\ntap @buttons/next\n"
                      "wait @game_window\nwait 4\nrelease\ntap @right/settings\nwait 1\n"
                      "tap @privacy_rights\nwait 1\ntap @native_screen/card/second\nwait 1"),
            "");
    }
    StartedGame game({.Data = folder.Path()});
    EXPECT_EQ(game.Play("wait @game_window\nwait 4\nexpect @tooltip/text"), "") << "the first lesson";
}

TEST(Saving, AWonLevelLeavesNoFiles) {
    const TempFolder folder;
    StartedGame game({.Data = folder.Path()});
    ASSERT_EQ(
        game.Play("wait @game_window\nwait 4\nsolve\nwait @buttons/main\nwait 3\ntap @buttons/main\nwait 3"),
        "");
    ASSERT_TRUE(game.Get<core::LocalStorage>().Finish());
    EXPECT_EQ(engine::Files().List(core::ApplicationUtils::SaveDirectory() / "gamesave"),
        std::vector<std::string>());
}

TEST(Saving, AFolderTakesOneGameAtATimeWhateverBecomesOfIt) {
    const engine::Singletons singletons;
    const TempFolder folder;
    const std::string script = folder.Path() + "/script", data = folder.Path() + "/data";
    const auto play = [&](const char* line) {
        EXPECT_TRUE(engine::Files().Write(script, line));
        return engine::RunProcess(
            {GAME_PROGRAM, "--headless", "--offline", "--data", data, "--script", script});
    };
    EXPECT_EQ(play("win_and_die 0").ExitCode, -1);
    EXPECT_EQ(play("wait 1").ExitCode, 0) << "a killed game leaves no lock";
    EXPECT_EQ(std::filesystem::status(data).permissions(), std::filesystem::perms::owner_all);
    engine::FolderLock lock;
    ASSERT_TRUE(lock.Take(data));
    const auto second = play("wait 1");
    EXPECT_EQ(second.ExitCode, 1);
    EXPECT_NE(second.Output.find("--data"), std::string::npos) << second.Output;
    EXPECT_EQ(std::ranges::count(second.Output, '\n'), 1) << second.Output;
}

TEST(Saving, TheLivesOfAVideoAreThereBeforeItIsClosed) {
    StartedGame game;
    ASSERT_EQ(game.Play("wait @game_window\nlevel 13\nwait 4\nmistake\nmistake\nmistake\n"
                        "wait @rewarded_popup\nwait 1\ntap @ad_button\nwait @native_screen\nwait 6"),
        "");
    const auto& save = game.Get<gameplay::GameSaveRegistry>().GetManager(gameplay::GameMode::Default);
    EXPECT_EQ(save.LivesRemaining(), 3);
    EXPECT_EQ(game.Play("tap @native_screen/card/first\nwait 2\nexpect @lives/3/full\nrelease"), "");
    EXPECT_EQ(save.LivesRemaining(), 3) << "once";
}

TEST(Saving, WhoHasDoneAwayWithAdsSeesNoneInTheNextRunEitherAndHeartsAreFree) {
    const TempFolder folder;
    {
        StartedGame game({.Data = folder.Path()});
        ASSERT_EQ(game.Play("wait @game_window"), "");
        game.Get<gameplay::UserProfileManager>().SetIsAdsEnabled(false);
    }
    StartedGame game({.Data = folder.Path()});
    EXPECT_EQ(
        game.Play("wait @game_window\nlevel 13\nwait 4\ngone @native_banner\nmistake\nmistake\nmistake\n"
                  "wait @rewarded_popup\nwait 1\ntap @ad_button\nwait 2\nexpect @lives/3/full"),
        "");
}

}  // namespace
}  // namespace shell
