#include "engine/assets/Assets.h"
#include "engine/debug/TestApp.h"
#include "engine/sound/Clip.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>
#include <set>
#include <span>
#include <string>
#include <vector>

namespace ui {
namespace {

float PitchOf(int key) {
    return 440 * std::exp2(static_cast<float>(key - 69) / 12);
}

/// How much of that pitch is in these samples.
float Strength(std::span<const std::int16_t> samples, float pitch, int rate) {
    float sine = 0, cosine = 0;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        const float at =
            2 * std::numbers::pi_v<float> * pitch * static_cast<float>(i) / static_cast<float>(rate);
        sine += static_cast<float>(samples[i]) * std::sin(at);
        cosine += static_cast<float>(samples[i]) * std::cos(at);
    }
    return std::hypot(sine, cosine);
}

/// The loudest of all semitones between A2 and F#6.
std::set<int> LoudestKeys(const engine::Clip& clip, int startMs, std::size_t count) {
    const auto start = static_cast<std::size_t>(startMs * clip.Rate / 1000);
    const auto length = std::min(clip.Samples.size() - start, static_cast<std::size_t>(clip.Rate) * 6 / 100);
    const std::span heard(clip.Samples.data() + start, length);
    std::vector<std::pair<float, int>> keys;
    for (int key = 45; key <= 90; ++key) keys.emplace_back(-Strength(heard, PitchOf(key), clip.Rate), key);
    std::sort(keys.begin(), keys.end());
    std::set<int> loudest;
    for (std::size_t i = 0; i < count; ++i) loudest.insert(keys[i].second);
    return loudest;
}

TEST(GameSounds, EachHasItsLengthItsLoudnessAndItsNotes) {
    constexpr int A4 = 69, B4 = 71, D5 = 74, E5 = 76, Fs5 = 78, A5 = 81, B5 = 83, D6 = 86, Fs6 = 90;
    const struct {
        std::string Name;
        double Milliseconds;
        double PeakDb;
        std::vector<std::pair<int, std::set<int>>> Notes;  // when they start, in milliseconds
    } cases[] = {
        {"button_click", 70, -12, {{0, {D5}}}},
        {"arrow_click", 240, -9, {{0, {D5}}, {35, {A5}}}},
        {"arrow_wrong", 280, -8, {{0, {Fs5}}, {85, {B4}}}},
        {"grid_toggle", 240, -14, {{0, {A5}}, {60, {D6}}}},
        {"hint", 950, -15, {{0, {A5}}, {110, {D6}}, {220, {Fs6}}}},
        {"second_chance", 1300, -14, {{0, {D5}}, {130, {B4}}, {260, {A4}}, {390, {E5}}}},
        {"win", 1800, -7, {{100, {D5}}, {190, {E5}}, {280, {Fs5}}, {370, {A5}}, {480, {A4, D5, D6}}}},
        {"win_2", 1800, -7, {{100, {Fs5}}, {190, {E5}}, {280, {A5}}, {370, {B5}}, {480, {A4, D5, D6}}}},
        {"win_3", 1800, -7, {{100, {A4}}, {190, {D5}}, {280, {A5}}, {370, {Fs5}}, {480, {A4, D5, D6}}}},
    };
    engine::TestApp app;
    for (const auto& [name, milliseconds, peakDb, notes] : cases) {
        SCOPED_TRACE(name);
        const auto clip = engine::Assets().Get<engine::Clip>("sounds/" + name + ".ogg");
        EXPECT_NEAR(1000 * clip->Seconds(), milliseconds, 5);
        int peak = 0;
        for (const std::int16_t sample : clip->Samples) peak = std::max(peak, std::abs(int{sample}));
        EXPECT_NEAR(20 * std::log10(peak / 32768.0), peakDb, 1);
        for (const auto& [start, keys] : notes)
            EXPECT_EQ(LoudestKeys(*clip, start, keys.size()), keys) << start;
    }
}

}  // namespace
}  // namespace ui
