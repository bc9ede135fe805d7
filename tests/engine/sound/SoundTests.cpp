#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/data/Paths.h"
#include "engine/debug/TestApp.h"
#include "engine/run/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Speakers.h"
#include "engine/sound/Voice.h"

#include <gtest/gtest.h>
#include <sndfile.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <thread>

namespace engine {
namespace {

std::shared_ptr<const Clip> Hum(double seconds, int rate = Mix::Rate) {
    Clip clip{rate, 1, std::vector<std::int16_t>(static_cast<std::size_t>(seconds * rate))};
    for (std::size_t i = 0; i < clip.Samples.size(); ++i) {
        clip.Samples[i] = static_cast<std::int16_t>(
            16384 * std::sin(2 * Pi * 400 * static_cast<float>(i) / static_cast<float>(rate)));
    }
    return std::make_shared<const Clip>(std::move(clip));
}

float Loudest(std::span<const float> samples) {
    float loudest = 0;
    for (const float sample : samples) loudest = std::max(loudest, std::abs(sample));
    return loudest;
}

/// Plays the sound beside it, and ends before that one's own hooks have run.
class Hasty final : public Component {
public:
    void OnCreate() override {
        Get<Voice>()->Play();
        Destroy(GetNode());
    }
};

class Sounds : public testing::Test {
protected:
    Sounds() { _voice.Clip = Hum(0.5); }
    /// Steps frames and keeps all that could be heard.
    void Listen(double seconds, double frame = 1.0 / 60) {
        for (double left = seconds; left > 1e-9; left -= frame) {
            _app.Step(std::min(left, frame));
            _heard.insert(_heard.end(), Mixer().LastMix().begin(), Mixer().LastMix().end());
        }
    }
    // A jump between neighbours is heard as a click; a 400 Hz wave of half the range moves by 0.027 at most.
    float LargestJump() const {
        float largest = 0;
        for (std::size_t i = 2; i < _heard.size(); ++i) {
            largest = std::max(largest, std::abs(_heard[i] - _heard[i - 2]));
        }
        return largest;
    }

    TestApp _app;
    Voice& _voice = Scenes().Top().Add("voice").Add<Voice>();
    std::vector<float> _heard;
};

TEST_F(Sounds, EndByTheUnscaledClockWhoeverListens) {
    const struct {
        const char* Name;
        void (*Change)(Voice& voice);
        float Delay;
        double EndsAfter;  // 0: never
    } cases[] = {
        {"plainly", [](Voice&) {}, 0, 0.5},
        {"muted", [](Voice& voice) { voice.Mute = true; }, 0, 0.5},
        {"delayed", [](Voice&) {}, 0.25f, 0.75},
        {"an octave up", [](Voice& voice) { voice.Pitch = 2; }, 0.25f, 0.5},
        {"looping", [](Voice& voice) { voice.Loop = true; }, 0, 0},
    };
    Clock().TimeScale = 0;
    for (const auto& [name, change, delay, endsAfter] : cases) {
        SCOPED_TRACE(name);
        _voice.Mute = _voice.Loop = false, _voice.Pitch = 1;
        change(_voice);
        _voice.Play(delay);
        const double ends = endsAfter > 0 ? endsAfter : 10;
        _app.Run(ends - 0.01);
        EXPECT_TRUE(_voice.Playing());
        _app.Step(0.01);
        EXPECT_EQ(_voice.Playing(), endsAfter == 0);
    }
    EXPECT_NEAR(_voice.Position(), 0, 1e-3);  // 20 rounds of half a second
}

TEST_F(Sounds, AreHeardFromTheFirstSampleToTheLast) {
    _voice.Play(0.1f);
    Listen(1, 0.0137);
    std::size_t first = 0, last = 0;
    for (std::size_t i = 0; i < _heard.size(); ++i) {
        if (std::abs(_heard[i]) < 0.01f) continue;
        if (first == 0) first = i;
        last = i;
    }
    EXPECT_NEAR(static_cast<double>(first) / 2 / Mix::Rate, 0.1, 0.001);
    EXPECT_NEAR(static_cast<double>(last) / 2 / Mix::Rate, 0.6, 0.001);
    EXPECT_NEAR(Loudest(_heard), 0.5f, 0.01f);
    EXPECT_NEAR(static_cast<double>(_heard.size()) / 2, Mix::Rate, 1);  // no sample lost between frames
}

TEST_F(Sounds, NeverClickWhenTheyChange) {
    _voice.Loop = true;
    _voice.Play();
    Listen(0.103);
    _voice.Volume = 0.2f;
    Listen(0.101);
    EXPECT_NEAR(Loudest(Mixer().LastMix()), 0.1f, 0.01f);
    _voice.Mute = true;
    Listen(0.1);
    EXPECT_EQ(Loudest(Mixer().LastMix()), 0);
    _voice.Mute = false, _voice.Volume = 1;
    Listen(0.107);
    _voice.Stop();
    Listen(0.1);
    EXPECT_EQ(Loudest(Mixer().LastMix()), 0);
    EXPECT_LT(LargestJump(), 0.03f);
}

TEST_F(Sounds, WaitWhileTheAppIsInTheBackground) {
    _voice.Play();
    Listen(0.2);
    _app.Device().SetBackground(true);
    Listen(5);
    EXPECT_EQ(Loudest(Mixer().LastMix()), 0);
    EXPECT_NEAR(_voice.Position(), 0.2f, 1e-3);
    _app.Device().SetBackground(false);
    Listen(0.25);
    EXPECT_TRUE(_voice.Playing());
    EXPECT_GT(Loudest(Mixer().LastMix()), 0.4f);
    Listen(0.06);
    EXPECT_FALSE(_voice.Playing());
    EXPECT_LT(LargestJump(), 0.03f);
}

TEST_F(Sounds, StopWithTheirNode) {
    for (int i = 0; i < 100; ++i) {
        Voice& other = _voice.GetNode().Add<Voice>();
        other.Clip = _voice.Clip;
        other.Volume = 0.01f;
        other.Play();
    }
    Listen(0.1);
    EXPECT_NEAR(Loudest(Mixer().LastMix()), 0.5f, 0.01f);
    Destroy(_voice.GetNode());
    Listen(0.1);
    EXPECT_EQ(Loudest(Mixer().LastMix()), 0);
}

TEST_F(Sounds, StopWithANodeThatEndsWhileItIsMade) {
    Node& node = Scenes().Top().Add("hasty");
    node.SetActive(false);
    node.Add<Hasty>();
    node.Add<Voice>().Clip = _voice.Clip;
    node.SetActive(true);
    _voice.Mute = true;
    _voice.Play();
    Listen(0.1);
    EXPECT_EQ(Loudest(Mixer().LastMix()), 0);
    Listen(0.4);
    EXPECT_FALSE(_voice.Playing()) << "the others lose no time by it";
}

TEST_F(Sounds, ReachTheDevice) {
    // A device that writes a file in place of making a noise.
    const std::string file = _app.Data() + "/heard.raw";
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
    Mix mix;
    mix.Start(_voice.Clip, {}, 0);
    {
        const Speakers speakers(mix);
        // Until the whole sound has gone to the device, and then some: what waits in its queue.
        const auto written = [&] { return Files().Size(file).ValueOr(0); };
        std::uint64_t end = 0;
        for (int i = 0; i < 2000 && (end == 0 || written() < end); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            if (end == 0 && mix.IsSilent()) end = written() + 100'000;
        }
    }
    const std::string bytes = Files().Read(file).ValueOr({});
    std::vector<float> heard(bytes.size() / sizeof(float));
    std::memcpy(heard.data(), bytes.data(), heard.size() * sizeof(float));
    // Only what is heard counts: a busy machine may leave gaps of silence in between.
    constexpr std::ptrdiff_t block = Mix::Rate * 2 / 200;
    int loud = 0;
    for (auto from = heard.begin(); heard.end() - from >= block; from += block) {
        loud += std::any_of(from, from + block, [](float s) { return std::abs(s) >= 0.03f; });
    }
    const double seconds = loud / 200.0;
    EXPECT_NEAR(seconds, 0.5, 0.05);
}

TEST_F(Sounds, AreOverOnceTheyWereHeardAlsoOnASlowMachine) {
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", (_app.Data() + "/heard.raw").c_str(), 1);
    Mixer().OpenSpeakers();
    _voice.Play();
    // The game's clock counts only a part of each long frame.
    for (int i = 0; i < 200 && _voice.Playing(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        _app.Time().Advance(0.05);
        _app.Step(0.001);
    }
    EXPECT_FALSE(_voice.Playing()) << "the next piece of music would come after a long silence";
}

TEST_F(Sounds, EndOnTimeWithADeviceThatTakesThemAtOnce) {
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", "/dev/null", 1);
    setenv("SDL_DISKAUDIODELAY", "0", 1);
    Mixer().OpenSpeakers();
    _app.Step();
    _voice.Play();
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    unsetenv("SDL_DISKAUDIODELAY");
    _app.Run(0.49);
    EXPECT_TRUE(_voice.Playing());
    _app.Step(0.01);
    EXPECT_FALSE(_voice.Playing());
}

TEST_F(Sounds, FindADeviceThatComesLateAndOneThatComesBack) {
    const std::filesystem::path device = _app.Data() + "/device", heard = _app.Data() + "/heard.raw";
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", device.c_str(), 1);
    std::filesystem::create_symlink("/nowhere/at/all", device);
    Mix mix;
    mix.Start(_voice.Clip, {.IsLooping = true}, 0);
    const Speakers speakers(mix);
    const auto waitUntil = [](const auto& isSo) {
        for (int i = 0; i < 2000 && !isSo(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
        return isSo();
    };
    EXPECT_TRUE(waitUntil([&] { return !speakers.AreRunning(); })) << "there is none";
    const auto replaceBy = [&](const std::filesystem::path& other) {
        std::filesystem::remove(device);
        std::filesystem::create_symlink(other, device);
    };
    replaceBy("/proc/self/oom_score_adj");  // takes no sound: it goes away as soon as it plays
    EXPECT_TRUE(waitUntil([&] { return speakers.AreRunning(); })) << "it came late";
    EXPECT_TRUE(waitUntil([&] { return !speakers.AreRunning(); })) << "it went away";
    replaceBy(heard);
    EXPECT_TRUE(waitUntil([&] { return Files().Size(heard).ValueOr(0) > 100'000; })) << "it came back";
    EXPECT_TRUE(speakers.AreRunning());
}

TEST_F(Sounds, LeaveTheDeviceAloneInTheBackground) {
    const std::string file = _app.Data() + "/heard.raw";
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
    Mix mix;
    mix.Start(_voice.Clip, {.IsLooping = true}, 0);
    const Speakers speakers(mix);
    const auto comesTo = [&](bool isTaking) {
        const auto written = [&] { return Files().Size(file).ValueOr(0); };
        for (int i = 0; i < 30; ++i) {
            const std::uint64_t before = written();
            std::this_thread::sleep_for(std::chrono::milliseconds(300));
            if ((written() != before) == isTaking) return true;
        }
        return false;
    };
    const std::clock_t before = std::clock();
    EXPECT_TRUE(comesTo(true));
    EXPECT_LT(std::clock() - before, CLOCKS_PER_SEC / 10) << "the processor has little to do";
    mix.SetPaused(true);
    EXPECT_TRUE(comesTo(false)) << "an open device keeps a phone awake";
    mix.SetPaused(false);
    EXPECT_TRUE(comesTo(true));
    Mix silent;
    silent.SetPaused(true);
    EXPECT_TRUE(silent.StandsStill()) << "a device would be opened to fade out nothing";
}

// ---- Files ---------------------------------------------------------------------------------------------

std::string FileOf(const TestApp& app, int format, int channels, int frames) {
    const std::string name = app.Data() + "/sound";
    SF_INFO info{};
    info.samplerate = 44'100;
    info.channels = channels;
    info.format = format;
    SNDFILE* file = sf_open(name.c_str(), SFM_WRITE, &info);
    if (!file) return {};
    for (int i = 0; i < frames; ++i) {
        const std::vector<float> frame(static_cast<std::size_t>(channels),
            0.5f * std::sin(2 * Pi * 400 * static_cast<float>(i) / 44'100.0f));
        sf_writef_float(file, frame.data(), 1);
    }
    sf_close(file);
    return *Files().Read(name);
}

TEST(Clips, AreReadFromEveryFormat) {
    TestApp app;
    const struct {
        const char* Name;
        int Format;
        int Channels;
    } cases[] = {
        {"WAV", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 1},
        {"WAV of floats", SF_FORMAT_WAV | SF_FORMAT_FLOAT, 2},
        {"Ogg", SF_FORMAT_OGG | SF_FORMAT_VORBIS, 2},
        {"FLAC", SF_FORMAT_FLAC | SF_FORMAT_PCM_16, 1},
        {"MP3", SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III, 2},
    };
    for (const auto& [name, format, channels] : cases) {
        SCOPED_TRACE(name);
        const auto clip = ReadClip(FileOf(app, format, channels, 22'050));
        ASSERT_TRUE(clip) << clip.Fault();
        EXPECT_EQ(clip->Channels, channels);
        EXPECT_NEAR(clip->Seconds(), 0.5, 0.06);  // MP3 comes in whole blocks
        const auto [low, high] = std::ranges::minmax_element(clip->Samples);
        EXPECT_NEAR(*high, 16384, 1000);
        EXPECT_NEAR(*low, -16384, 1000);
    }
}

TEST(Clips, BadFilesAreRefused) {
    TestApp app;
    const std::string good = FileOf(app, SF_FORMAT_WAV | SF_FORMAT_PCM_16, 1, 1000);
    const struct {
        const char* Name;
        std::string Bytes;
    } cases[] = {
        {"nothing", ""},
        {"a text", "this is no sound at all, whatever its name may say"},
        {"only a head", good.substr(0, 44)},
        {"three channels", FileOf(app, SF_FORMAT_WAV | SF_FORMAT_PCM_16, 3, 1000)},
    };
    for (const auto& [name, bytes] : cases) EXPECT_FALSE(ReadClip(bytes)) << name;
    EXPECT_TRUE(ReadClip(good.substr(0, good.size() / 2)));  // cut short: what is there is played
}

std::vector<float> HeardOf(Clip clip, const Mix::Settings& settings, double seconds) {
    Mix mix;
    mix.Start(std::make_shared<const Clip>(std::move(clip)), settings, 0.1);
    std::vector<float> heard(static_cast<std::size_t>(seconds * Mix::Rate) * 2);
    constexpr std::size_t block = 960;
    for (std::size_t i = 0; i < heard.size(); i += block) {
        mix.Render(std::span(heard).subspan(i, std::min(block, heard.size() - i)));
    }
    return heard;
}

TEST(Clips, MusicIsDecodedWhileItPlaysAndSoundsAsIfItWereWhole) {
    TestApp app;
    const std::string bytes = FileOf(app, SF_FORMAT_OGG | SF_FORMAT_VORBIS, 2, 44'100 * 6);
    for (const float pitch : {1.0f, 0.3f, 2.0f}) {
        SCOPED_TRACE(pitch);
        const auto music = OpenClip(bytes);
        ASSERT_TRUE(music);
        EXPECT_TRUE(music->Samples.empty());
        const Mix::Settings settings{.Pitch = pitch, .IsLooping = true};
        const double rounds = 2.5 * 6 / static_cast<double>(pitch);
        EXPECT_TRUE(HeardOf(*music, settings, rounds) == HeardOf(*ReadClip(bytes), settings, rounds));
    }
    EXPECT_FALSE(OpenClip("this is no sound"));

    std::string broken = bytes;
    const std::size_t from = broken.size() / 2, to = broken.rfind("OggS");
    broken.replace(from, to - from, to - from, 'x');
    const auto music = OpenClip(broken);
    ASSERT_TRUE(music);
    EXPECT_NEAR(music->Seconds(), 6, 0.01) << "who waits for its end gets it";
    const auto heard = HeardOf(*music, {.IsLooping = true}, 12);
    const std::size_t round = heard.size() / 2;
    EXPECT_GT(Loudest(std::span(heard).first(round / 4)), 0.4f);
    EXPECT_EQ(Loudest(std::span(heard).subspan(round * 3 / 4, round / 5)), 0) << "what is missing is silent";
    EXPECT_GT(Loudest(std::span(heard).subspan(round * 5 / 4, round / 4)), 0.4f);
}

TEST(Clips, AShortSoundPlaysAtOnceAndIsDecodedForTheNextTime) {
    TestApp app;
    const std::string bytes = FileOf(app, SF_FORMAT_OGG | SF_FORMAT_VORBIS, 1, 22'050);
    Paths().ShippedFirst = app.Data();
    const auto clip = Assets().Get<Clip>("sound");
    EXPECT_TRUE(clip->Samples.empty());
    const auto first = HeardOf(*clip, {}, 1);
    app.Run(0.1);
    ASSERT_TRUE(clip->Whole);
    EXPECT_EQ(clip->Whole->Samples, ReadClip(bytes)->Samples);
    EXPECT_TRUE(HeardOf(*clip->Whole, {}, 1) == first);
}

}  // namespace
}  // namespace engine
