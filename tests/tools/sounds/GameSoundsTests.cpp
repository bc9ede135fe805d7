#include "engine/data/Paths.h"
#include "engine/debug/TestApp.h"
#include "engine/sound/Clip.h"
#include "tools/sounds/Loudness.h"
#include "tools/sounds/Notes.h"
#include "ui/RegisterTypes.h"
#include "ui/sound/SoundSettings.h"

#include <gtest/gtest.h>

#include <cmath>
#include <string>

namespace tools {
namespace {

engine::Path Root() {
    return engine::Paths().Shipped.parent_path();
}

std::vector<float> SamplesOf(const engine::Path& file) {
    const auto clip = engine::ReadClip(*engine::Files().Read(file));
    std::vector<float> samples;
    for (const std::int16_t sample : clip->Samples) samples.push_back(sample / 32768.0f);
    return samples;
}

double Power(const std::vector<float>& samples) {
    double sum = 0;
    for (const float sample : samples) sum += static_cast<double>(sample * sample);
    return sum;
}

/// Grows with the pitch: 1/64 for a tone of 1 kHz, 1 for one of 8 kHz.
double Sharpness(std::vector<float> samples) {
    const double all = Power(samples);
    for (std::size_t i = samples.size() - 1; i > 0; --i) samples[i] -= samples[i - 1];
    return Power(samples) / all;
}

TEST(GameSounds, AreWhatTheirNotesSayAndNeitherHissNorClick) {
    engine::TestApp app;
    for (const char* folder : {"assets/sounds",
             "assets/sounds/music",
             "content/events/garden_party",
             "content/events/lantern_road",
             "content/events/sea_mail"}) {
        const auto scores = ReadNotes(*engine::Files().Read(Root() / folder / "notes.txt"));
        ASSERT_TRUE(scores) << scores.Fault();
        for (const Score& score : *scores) {
            SCOPED_TRACE(std::string(folder) + "/" + score.Name);
            const std::vector<float> heard = SamplesOf(Root() / folder / (score.Name + ".ogg"));
            const std::vector<float> written = Render(score);
            ASSERT_EQ(heard.size(), written.size());
            std::vector<float> rest = written;
            for (std::size_t i = 0; i < rest.size(); ++i) rest[i] -= heard[i];
            EXPECT_LT(Power(rest), 0.01 * Power(written)) << "run ./fletch sounds make " << folder;
            EXPECT_LT(std::abs(heard.front()), 0.003f);
            EXPECT_LT(std::abs(heard.back()), 0.003f);
            EXPECT_LT(Sharpness(heard), 0.05);
        }
    }
}

TEST(GameSounds, FitTogether) {
    engine::TestApp app;
    ui::RegisterTypes();
    const auto loudest = [](const std::string& name, Listener listener) {
        return LoudnessOf(SamplesOf(Root() / "assets/sounds" / (name + ".ogg")), listener).Loudest;
    };
    const struct {
        const char* Name;
        const char *Sound, *Other;
        double Least, Most;  // by which the sound is louder
    } cases[] = {
        {"a mistake is noticed", "arrow_wrong", "arrow_click", -2, 3},
        {"a win is more than its last tap", "win", "arrow_click", 3, 7},
        {"any win", "win", "win_2", -1, 1},
        {"any win", "win", "win_3", -1, 1},
        {"who has lost isn't cheered", "second_chance", "win", -6, -2},
        {"buttons are modest", "button_click", "arrow_click", -9, -4},
    };
    for (const Listener listener : {Listener::Room, Listener::Phone}) {
        SCOPED_TRACE(listener == Listener::Phone ? "on a phone" : "in a room");
        for (const auto& [name, sound, other, least, most] : cases) {
            SCOPED_TRACE(name);
            const double difference = loudest(sound, listener) - loudest(other, listener);
            EXPECT_GE(difference, least);
            EXPECT_LE(difference, most);
        }
        for (const char* place : {"game", "map", "postcard", "preparation"}) {
            const auto settings =
                engine::Assets().Get<ui::SoundEngineSettingsScriptable>("sounds/music/" + std::string(place));
            for (const ui::AudioClipModel& clip : settings->Playlists.front().AudioClipModels) {
                SCOPED_TRACE(clip.AudioClip.Name());
                const double music =
                    LoudnessOf(SamplesOf(Root() / "assets" / clip.AudioClip.Name()), listener).Whole +
                    20 * std::log10(static_cast<double>(clip.VolumeFactor));
                const double below = loudest("arrow_click", listener) - music;
                EXPECT_GT(below, 8) << "it must not cover the taps";
                EXPECT_LT(below, 15) << "nobody would hear it";
            }
        }
    }
}

}  // namespace
}  // namespace tools
