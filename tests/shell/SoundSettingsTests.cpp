#include "engine/debug/TestApp.h"
#include "engine/scene/Template.h"
#include "engine/sound/Mixer.h"
#include "gameplay/records/UserProfileManager.h"
#include "shell/RegisterTypes.h"
#include "shell/contexts/ProjectContexts.h"
#include "tests/TempFolder.h"
#include "tests/core/TestServices.h"
#include "tests/gameplay/TestAppController.h"
#include "ui/RegisterTypes.h"
#include "ui/sound/PlaybackController.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace shell {
namespace {

/// One run of the game, as far as sounds go.
struct GameRun {
    explicit GameRun(const std::string& folder) : App({.Data = folder}) {
        ui::RegisterTypes();
        RegisterTypes();
        Services->Bind<platform::IQuellAppController>(Controller);
        Services->Bind(User);
        const auto node = engine::ReadTemplate(
            "<Node name='sounds'><SoundEngineContext soundEngineSettings='sounds/game'/></Node>",
            "sounds.xml");
        engine::Instantiate(**node).Get<SoundEngineContext>()->Initialize();
    }
    bool IsHeard() {
        ui::Playback().PlaySound("win");
        App.Run(0.1);
        const auto mix = engine::Mixer().LastMix();
        const bool isHeard = std::ranges::any_of(mix, [](float sample) { return sample != 0; });
        ui::Playback().StopAllSounds();
        App.Run(0.1);
        return isHeard;
    }

    engine::TestApp App;
    core::TestServices Services;
    core::LocalStorage Storage;
    gameplay::TestAppController Controller;
    gameplay::UserProfileManager User{Storage};
};

TEST(SoundSettings, WhatThePlayerSwitchedOffStaysOffInTheNextRun) {
    const TempFolder own;
    const std::string& folder = own.Path();
    {
        GameRun run(folder);
        EXPECT_TRUE(run.IsHeard());
        run.User.SetIsSound(false);
        EXPECT_FALSE(run.IsHeard());
        EXPECT_FALSE(ui::Playback().MusicMute());
    }
    {
        GameRun run(folder);
        EXPECT_FALSE(run.IsHeard());
        EXPECT_FALSE(ui::Playback().MusicMute());
        run.User.SetIsSound(true);
        EXPECT_TRUE(run.IsHeard());
    }
}

}  // namespace
}  // namespace shell
