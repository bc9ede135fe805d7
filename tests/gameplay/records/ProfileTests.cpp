#include "core/data/ApplicationUtils.h"
#include "engine/debug/TestApp.h"
#include "engine/run/Tasks.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/StorageCare.h"
#include "gameplay/records/SystemProfileManager.h"
#include "gameplay/records/UserProfileManager.h"
#include "tests/TempFolder.h"
#include "tests/core/TestServices.h"
#include "tests/gameplay/TestAppController.h"

#include <gtest/gtest.h>

#include <optional>

namespace gameplay {
namespace {

/// The three profiles, as a run of the game has them. `Restart` is the next run.
class ProfileTest : public testing::Test {
protected:
    ProfileTest() { Restart(); }
    ~ProfileTest() override { _run.reset(); }
    void Restart() {
        _run.reset();
        _run.emplace(_folder, _appController);
    }
    bool HasFile(const char* name) {
        engine::Tasks().Wait();
        return !engine::Files()
                    .List(core::ApplicationUtils::SaveDirectory(), std::string(name) + "*")
                    .empty();
    }

    struct TheRun {
        TheRun(const std::string& folder, TestAppController& app) : App({.Data = folder}) {
            Services->Bind<platform::IQuellAppController>(app);
            KeepInStepWithApp(Storage);
            Services->Bind(User);
            Services->Bind(Game);
            Services->Bind(System);
        }
        engine::TestApp App;
        core::TestServices Services;
        core::LocalStorage Storage;
        UserProfileManager User{Storage};
        GameProfileManager Game{Storage};
        SystemProfileManager System{Storage};
    };

    TempFolder _own;
    const std::string& _folder = _own.Path();
    TestAppController _appController;
    std::optional<TheRun> _run;
};

TEST_F(ProfileTest, TheFirstStartWritesDownTheInstallAlone) {
    EXPECT_FALSE(HasFile("UserProfileData"));
    EXPECT_FALSE(HasFile("GameProfileData"));
    EXPECT_TRUE(HasFile("SystemProfileData"));
}

TEST_F(ProfileTest, ChangesAreToldOnceAndKept) {
    const engine::Tracked owner;
    std::string log;
    _run->User.IsSoundChanged.Add(owner, [&](bool value) { log += value ? "S" : "s"; });
    _run->User.HasAnyZendeskTicketsChanged.Add(owner, [&](bool value) { log += value ? "T" : "t"; });
    _run->Game.LevelsCompletedCountChanged.Add(
        owner, [&](std::uint32_t total) { log += std::to_string(total); });
    _run->User.SetIsSound(true);
    _run->User.SetIsSound(false);
    _run->User.SetIsSound(false);
    _run->User.SetHasAnyZendeskTickets(true);
    _run->User.SetHasAnyZendeskTickets(false);
    _run->Game.AddLevelsCompleted(GameMode::Default, 4);
    _run->Game.AddLevelsCompleted(GameMode::Default, 0);
    _run->Game.SetLevelsCompleted(GameMode{2}, 2);
    _run->Game.SetLevelsCompleted(GameMode{2}, 2);
    EXPECT_EQ(log, "sT46");

    _appController.Installed = _appController.Installed + engine::Duration::Days(3);
    Restart();
    EXPECT_FALSE(_run->User.IsSound());
    EXPECT_TRUE(_run->User.HasAnyZendeskTickets());
    EXPECT_EQ(_run->Game.GetLevelsCompleted(GameMode::Default), 4u);
    EXPECT_EQ(_run->Game.TotalLevelsCompleted(), 6u);
    EXPECT_EQ(_run->System.InstallDate(), engine::Date::Of(2026, 8, 1, 12)) << "the first start decides";

    bool isDone = false;
    _appController.RemoveUserData.Raise([&] { isDone = true; });
    EXPECT_TRUE(isDone);
    EXPECT_TRUE(_run->User.IsSound());
    EXPECT_EQ(_run->Game.TotalLevelsCompleted(), 0u);
    EXPECT_EQ(_run->System.InstallVersion(), "");
    EXPECT_FALSE(HasFile(""));
}

TEST_F(ProfileTest, PlayCountsByTheSteadyClockAndOnlyInTheForeground) {
    using enum platform::QuellAppState;
    const struct {
        const char* Name;
        double Seconds;
        double ClockJumps;  // the device's clock alone
        platform::QuellAppState Then;
        std::uint32_t Minutes;
    } steps[] = {
        {"not yet a minute", 40, 0, background, 0},
        {"time in the background", 3600, 0, foreground, 0},
        {"a minute, and seconds that are dropped", 90, 0, background, 1},
        {"and back", 0, 0, foreground, 1},
        {"the clock is set ahead by ten years", 130, 3e8, background, 3},
        {"and back", 5, -3e8, foreground, 3},
        {"short stays don't make a minute", 50, 0, background, 3},
    };
    for (const auto& [name, seconds, jump, then, minutes] : steps) {
        _run->App.Time().Advance(seconds);
        _run->App.Time().Utc = _run->App.Time().Utc + engine::Duration::Seconds(jump);
        _appController.AppStateChanged.Raise(then);
        EXPECT_EQ(_run->Game.TotalPlayMinutes(), minutes) << name;
    }
    _appController.AppStateChanged.Raise(foreground);
    _run->App.Time().Advance(61);
    EXPECT_EQ(_run->Game.TotalPlayMinutes(), 4u) << "this stay counts, too";
    _run->App.Device().Quit();
    Restart();
    EXPECT_EQ(_run->Game.TotalPlayMinutes(), 4u) << "also after the game was closed";
}

TEST_F(ProfileTest, NobodyHasMoreThanCanBeCounted) {
    _run->Game.SetHintsCount(2);
    _run->Game.AddHints(4'294'967'294);
    EXPECT_EQ(_run->Game.HintsCount(), GameProfileManager::MostHints);
    _run->Game.AddHints(3);
    EXPECT_EQ(_run->Game.HintsCount(), GameProfileManager::MostHints);
    _run->Game.SetHintsCount(4'294'967'295);
    _run->Game.SetLevelsCompleted(GameMode::Default, 4'294'967'295);
    _run->Game.SetLevelsCompleted(GameMode::Tutorial, 1);
    Restart();  // with a damaged profile
    EXPECT_EQ(_run->Game.HintsCount(), GameProfileManager::MostHints);
    EXPECT_EQ(_run->Game.NextLevelNumber(), 1u);
    EXPECT_EQ(_run->Game.TotalLevelsCompleted(), 1u);
}

TEST_F(ProfileTest, AllIsWrittenWhenTheGameMayBeKilled) {
    _run->Game.SetHintsCount(17);
    _appController.SessionStateChanged.Raise(platform::QuellSessionState::may_stop);
    core::LocalStorage another;
    EXPECT_EQ(GameProfileManager(another).HintsCount(), 17u);
}

}  // namespace
}  // namespace gameplay
