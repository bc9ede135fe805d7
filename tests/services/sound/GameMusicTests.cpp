#include "services/sound/GameMusic.h"

#include "engine/debug/TestApp.h"
#include "ui/RegisterTypes.h"
#include "ui/sound/PlaybackController.h"

#include <gtest/gtest.h>

namespace services {
namespace {

TEST(GameMusic, FollowsThePlaceAndTheSwitch) {
    engine::TestApp app;
    ui::RegisterTypes();
    auto& playback = ui::Playback();
    GameMusic music;
    const GameMusic::Piece game("sounds/music/game");
    constexpr std::string_view map = "sounds/music/map";

    playback.AddMusicMuteReason("settings");
    music.Play(game);
    app.Run(1);
    EXPECT_EQ(playback.GetPlayingSounds("music_game"), 0) << "not even loaded";
    playback.RemoveMusicMuteReason("settings");
    EXPECT_EQ(playback.GetPlayingSounds("music_game"), 0) << "no frame waits for its file";
    app.Run(0.7);
    EXPECT_EQ(playback.GetPlayingSounds("music_game"), 1);

    music.Play(game);  // the next level: no new beginning
    EXPECT_EQ(playback.GetPlayingSounds("music_game"), 1);
    music.PlayInstead(map);
    app.Run(2);
    EXPECT_EQ(playback.GetPlayingSounds("music_game"), 0);
    EXPECT_EQ(playback.GetPlayingSounds("music_map"), 1);
    app.Run(75);
    EXPECT_EQ(playback.GetPlayingSounds("music_map"), 1) << "it goes round";

    music.Play(game);
    music.PlayInstead(map);  // an event's screen after its level
    app.Run(2);
    EXPECT_EQ(playback.GetPlayingSounds("music_game"), 0) << "only passed through";
    music.PlayInstead({});
    app.Run(2);
    EXPECT_EQ(playback.GetPlayingSounds("music_game"), 1);
    EXPECT_EQ(playback.GetPlayingSounds("music_map"), 0);

    playback.AddMusicMuteReason("settings");
    app.Run(1);
    EXPECT_EQ(playback.GetPlayingSounds("music_game"), 1) << "it goes on unheard";
    music.PlayInstead(map);
    app.Run(1);
    playback.RemoveMusicMuteReason("settings");
    EXPECT_EQ(playback.GetPlayingSounds("music_game"), 0) << "the place has changed meanwhile";
    app.Run(1);
    EXPECT_EQ(playback.GetPlayingSounds("music_map"), 1);
}

}  // namespace
}  // namespace services
