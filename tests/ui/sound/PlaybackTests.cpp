#include "engine/base/Clock.h"
#include "engine/debug/TestApp.h"
#include "engine/run/Frame.h"
#include "engine/sound/Mixer.h"
#include "ui/RegisterTypes.h"
#include "ui/sound/PlaybackController.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

namespace ui {
namespace {

using engine::Clip;
using Switch = SwitchPlaylistsTransitionType;

// A steady tone of that loudness: how loud the mix is tells which clips are heard.
AudioClipModel Tone(float loudness, double seconds = 0.5) {
    Clip clip{engine::Mix::Rate, 1, {}};
    clip.Samples.assign(
        static_cast<std::size_t>(seconds * clip.Rate), static_cast<std::int16_t>(loudness * 32768));
    return {.AudioClip = std::make_shared<const Clip>(std::move(clip))};
}

class PlaybackTest : public testing::Test {
protected:
    PlaybackTest() {
        auto settings = std::make_shared<SoundEngineSettingsScriptable>();
        const engine::Lazy<Clip> missing("nowhere.ogg");
        settings->SoundsModels = {{"ding", 0, {Tone(0.1f)}},
            {"one", 1, {Tone(0.1f)}},
            {"empty", 0, {}},
            {"broken", 0, {{.AudioClip = missing}}},
            {"still", 0, {{.AudioClip = Tone(0.1f).AudioClip, .MinPitch = 0, .MaxPitch = 0}}}};
        settings->Playlists = {{"calm", false, false, {Tone(0.2f), Tone(0.4f)}},
            {"mixed", true, false, {Tone(0.1f), Tone(0.2f), Tone(0.4f)}},
            {"other", false, false, {Tone(0.3f, 5)}},
            {"none", false, false, {}},
            {"half broken", true, false, {{.AudioClip = missing}, Tone(0.2f), {.AudioClip = missing}}},
            {"broken", false, false, {{.AudioClip = missing}, {.AudioClip = missing}}}};
        Playback().AddSettings(settings);
    }
    float Loudness() const {
        float loudest = 0;
        for (const float sample : engine::Mixer().LastMix()) loudest = std::max(loudest, std::abs(sample));
        return loudest;
    }
    /// Runs so long and tells how loud it is then.
    float After(double seconds) {
        _app.Run(seconds);
        return Loudness();
    }
    PlayOptions Counting() {
        return {.OnPlaySoundFinished = [this] { ++_ends; }};
    }

    engine::TestApp _app;
    int _ends = 0;
};

TEST_F(PlaybackTest, EverySoundTellsItsEndOnceUnlessItIsStopped) {
    const struct {
        const char* Name;
        void (*Do)(PlayOptions options);
        double Ends;  // after so many seconds; 0: never
    } cases[] = {
        {"heard", [](PlayOptions options) { Playback().PlaySound("ding", options); }, 0.5},
        {"after a delay",
            [](PlayOptions options) {
                options.FirstPlayDelaySeconds = 0.4f;
                Playback().PlaySound("ding", options);
            },
            0.9},
        {"three times is once",
            [](PlayOptions options) {
                options.RepeatTime = 3;
                Playback().PlaySound("ding", options);
            },
            0.5},
        {"muted",
            [](PlayOptions options) {
                Playback().AddSoundMuteReason("test");
                Playback().PlaySound("ding", options);
                Playback().RemoveSoundMuteReason("test");
            },
            0.5},
        {"unknown", [](PlayOptions options) { Playback().PlaySound("dong", options); }, 0.01},
        {"without clips", [](PlayOptions options) { Playback().PlaySound("empty", options); }, 0.01},
        {"of a broken file", [](PlayOptions options) { Playback().PlaySound("broken", options); }, 0.01},
        {"without speed", [](PlayOptions options) { Playback().PlaySound("still", options); }, 0.01},
        {"over its limit",
            [](PlayOptions options) {
                Playback().PlaySound("one");
                Playback().PlaySound("one", options);
                EXPECT_EQ(Playback().GetPlayingSounds("one"), 1);
            },
            0.01},
        {"over and over",
            [](PlayOptions options) {
                options.RepeatTime = 0;
                Playback().PlaySound("ding", options);
            },
            0},
        {"stopped, and another one plays on the same voice",
            [](PlayOptions options) {
                Playback().PlaySound("ding", options);
                Playback().StopAllSounds("ding");
                Playback().PlaySound("ding");
            },
            0},
    };
    for (const auto& [name, play, ends] : cases) {
        SCOPED_TRACE(name);
        _ends = 0;
        play(Counting());
        EXPECT_EQ(_ends, 0) << "never inside the call: whoever locks the input after it would wait for ever";
        _app.Run(std::max(0.0, ends - 0.05));
        EXPECT_EQ(_ends, 0);
        _app.Run(0.15);
        EXPECT_EQ(_ends, ends > 0 ? 1 : 0);
        _app.Run(2);
        EXPECT_EQ(_ends, ends > 0 ? 1 : 0);
        Playback().StopAllSounds();
        _app.Run(0.1);
        EXPECT_EQ(Loudness(), 0);
    }
}

TEST_F(PlaybackTest, SoundsAndMusicAreSilentWhileAnybodyHasAReason) {
    std::string told;
    Playback().OnSoundMuteChanged.Add(Playback(), [&](bool mute) { told += mute ? "off " : "on "; });
    Playback().PlaySound("ding", {.RepeatTime = 0});
    Playback().PlaySound("ding", {.RepeatTime = 0});
    Playback().PlayPlaylist("other");
    EXPECT_NEAR(After(0.1), 0.5, 0.01) << "all sound together";
    Playback().AddSoundMuteReason("ads");
    Playback().AddSoundMuteReason("ads");
    Playback().AddSoundMuteReason("settings");
    EXPECT_NEAR(After(0.1), 0.3, 0.01) << "music only";
    Playback().AddMusicMuteReason("settings");
    EXPECT_EQ(After(0.1), 0);
    Playback().RemoveSoundMuteReason("ads");
    EXPECT_EQ(After(0.1), 0) << "one reason is left";
    Playback().RemoveSoundMuteReason("settings");
    EXPECT_NEAR(After(0.1), 0.2, 0.01);
    Playback().StopLastSound("ding");
    EXPECT_NEAR(After(0.1), 0.1, 0.01);
    EXPECT_EQ(told, "off on ");
}

TEST_F(PlaybackTest, MutedMusicGoesOnUnheard) {
    Playback().PlayPlaylist("calm");
    EXPECT_NEAR(After(0.2), 0.2, 0.01);
    Playback().AddMusicMuteReason("ads");
    EXPECT_EQ(After(0.5), 0);
    Playback().RemoveMusicMuteReason("ads");
    EXPECT_NEAR(After(0.1), 0.4, 0.01) << "the second clip";
}

TEST_F(PlaybackTest, TheHigherPrioritySaysWhatAnIdMeans) {
    const auto strong = std::make_shared<SoundEngineSettingsScriptable>(
        SoundEngineSettingsScriptable{{{"ding", 0, {Tone(0.7f)}}}, {}, 200});
    const auto weak = std::make_shared<SoundEngineSettingsScriptable>(
        SoundEngineSettingsScriptable{{{"ding", 0, {Tone(0.6f)}}}, {}, 1});
    const auto heard = [this] {
        Playback().PlaySound("ding");
        const float loudness = After(0.1);
        Playback().StopAllSounds();
        _app.Run(0.1);
        return loudness;
    };
    Playback().AddSettings(strong);
    Playback().AddSettings(weak);
    EXPECT_NEAR(heard(), 0.7, 0.01);
    Playback().RemoveSettings(strong);
    EXPECT_NEAR(heard(), 0.1, 0.01);
}

TEST_F(PlaybackTest, APlaylistGoesRoundInItsOrderOrEachClipOnceAPass) {
    Playback().PlayPlaylist("calm");
    EXPECT_NEAR(After(0.25), 0.2, 0.01);
    EXPECT_NEAR(After(0.5), 0.4, 0.01);
    EXPECT_NEAR(After(0.52), 0.2, 0.01);
    Playback().PlayPlaylist("mixed");
    _app.Run(0.25);
    for (int pass = 0; pass < 4; ++pass) {
        float sum = 0;
        for (int clip = 0; clip < 3; ++clip) {
            sum += Loudness();
            _app.Run(0.515);  // a clip ends with a frame
        }
        EXPECT_NEAR(sum, 0.7, 0.02) << "pass " << pass;
    }
    Playback().PlayPlaylist("unknown");
    EXPECT_GT(After(0.1), 0);
    Playback().PlayPlaylist("none");
    EXPECT_EQ(After(0.1), 0);
}

TEST_F(PlaybackTest, BrokenClipsOfAPlaylistAreSkippedAndIfAllAreTheGameRests) {
    const auto isAwake = [] {
        return std::ranges::any_of(
            engine::Frames().Awake(1), [](const auto& part) { return part.first == "sounds"; });
    };
    Playback().PlayPlaylist("half broken");
    EXPECT_NEAR(After(0.25), 0.2, 0.01);
    EXPECT_NEAR(After(0.6), 0.2, 0.01) << "the second pass";
    Playback().PlayPlaylist("broken");
    EXPECT_TRUE(isAwake()) << "it looks for one that can be played";
    _app.Run(1);
    EXPECT_FALSE(isAwake());
    Playback().PlayPlaylist("calm");
    EXPECT_NEAR(After(0.1), 0.2, 0.01);
}

TEST_F(PlaybackTest, PlaylistsSwitchWithFadesAndTheLastWishCounts) {
    const MusicPlaylist low{"low", false, false, {Tone(0.2f, 20)}};
    const MusicPlaylist high{"high", false, false, {Tone(0.6f, 20)}};
    const MusicPlaylist brief{"brief", false, false, {Tone(0.4f, 0.5)}};
    BaseMusicController& music = Playback().Music();

    music.PlayPlaylist(low, Switch::FadeInFadeOut, 1, 1);
    EXPECT_NEAR(After(0.5), 0.1, 0.01) << "nothing to fade out";
    _app.Run(0.6);
    music.PlayPlaylist(high, Switch::Crossfade, 1, 1);
    EXPECT_NEAR(After(0.5), 0.1 + 0.3, 0.02);
    EXPECT_NEAR(After(0.6), 0.6, 0.01);

    music.PlayPlaylist(low, Switch::FadeInFadeOut, 1, 1);
    EXPECT_NEAR(After(0.5), 0.3, 0.02);
    music.PlayPlaylist(brief, Switch::FadeInFadeOut, 0, 1);
    EXPECT_NEAR(After(0.6), 0.4, 0.01) << "the later wish, when the old clip has faded";

    music.FadeOutCurrentMusicPlaylist(5, Counting().OnPlaySoundFinished);
    _app.Run(0.6);
    EXPECT_EQ(_ends, 1) << "the clip was over before the fade";
    EXPECT_EQ(Loudness(), 0) << "a fading playlist starts no further clip";
    music.PlayPlaylist(high);
    music.FadeOutCurrentMusicPlaylist(0, Counting().OnPlaySoundFinished);
    EXPECT_EQ(_ends, 2);
    music.PlayPlaylist(high);
    music.PlayPlaylist(low, Switch::FadeInFadeOut, 0, 1);
    _app.Run(0.5);
    music.PlayPlaylist(brief, Switch::Instant, 1);
    EXPECT_NEAR(After(0.1), 0.4, 0.01) << "at once, whatever was fading";
    _app.Run(1.5);
    EXPECT_NEAR(Loudness(), 0.4, 0.01);
}

TEST_F(PlaybackTest, TheGamesOwnSoundsAreThere) {
    RegisterTypes();
    const auto settings = engine::Assets().Get<SoundEngineSettingsScriptable>("sounds/game");
    Playback().AddSettings(settings);
    Playback().PlaySound("button_click", Counting());
    EXPECT_GT(After(0.02), 0.05);
    _app.Run(0.1);
    EXPECT_EQ(_ends, 1);
}

}  // namespace
}  // namespace ui
