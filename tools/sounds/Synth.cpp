#include "tools/sounds/Synth.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

namespace tools {

struct Body {
    struct Partial {
        float Pitch;  // frequency, as a multiple of the note's
        float Level;
        float Fading;  // seconds until it is 60 dB quieter
    };

    std::string_view Name;
    float Attack;  // seconds until a note has its full loudness
    float Knock;   // the loudness of the noise when the note is struck
    Partial Partials[5];
};

namespace {

constexpr Body Bodies[] = {
    {"wood", 0.002f, 0.04f, {{1, 1, 0.32f}, {3.93f, 0.22f, 0.1f}, {9.2f, 0.07f, 0.04f}}},
    {"glass", 0.003f, 0, {{1, 1, 0.9f}, {2.76f, 0.3f, 0.45f}, {5.4f, 0.1f, 0.2f}}},
    // The sound of a lantern of thin glass. It is never quite round, so its two halves sound slightly
    // different.
    {"lantern",
        0.008f,
        0,
        {{1, 0.8f, 1.6f}, {1.004f, 0.2f, 1.6f}, {2.83f, 0.14f, 0.6f}, {5.42f, 0.04f, 0.2f}}},
    // The sound contains a major third, so use it only for notes whose third is in the key.
    {"bell",
        0.002f,
        0.02f,
        {{0.5f, 0.3f, 2.4f}, {1, 1, 1.7f}, {1.25f, 0.2f, 1.1f}, {1.5f, 0.12f, 0.9f}, {2, 0.4f, 0.8f}}},
    {"pluck",
        0.005f,
        0,
        {{1, 1, 0.9f}, {2, 0.42f, 0.5f}, {3, 0.18f, 0.3f}, {4, 0.08f, 0.2f}, {5, 0.04f, 0.12f}}},
    // The drum is a wooden tongue over a hollow body, struck by hand.
    {"drum", 0.002f, 0.25f, {{1, 1, 0.42f}, {2.02f, 0.16f, 0.16f}, {6.27f, 0.06f, 0.03f}}},
    // The sound of a wet finger on the rim of a glass, which becomes louder slowly.
    {"air", 1.2f, 0, {{1, 0.6f, 9}, {1.003f, 0.2f, 9}, {2, 0.4f, 7}, {3, 0.15f, 5}}},
    // A sine that rises by an octave until the sound ends.
    {"glide", 0, 0, {}},
};

constexpr float Turn = 2 * std::numbers::pi_v<float>;

float PitchOf(int key) {
    return 440 * std::exp2(static_cast<float>(key - 69) / 12);
}

float LevelOf(float decibels) {
    return std::pow(10.0f, decibels / 20);
}

float TimeOf(std::size_t sample) {
    return static_cast<float>(sample) / SoundRate;
}

// A sine wave at this sample. Whole waves are subtracted, because a large float isn't exact enough.
float Sine(float pitch, std::size_t sample) {
    const double waves = static_cast<double>(pitch) * static_cast<double>(sample) / SoundRate;
    return std::sin(Turn * static_cast<float>(waves - std::floor(waves)));
}

// A smooth way from 0 to 1: half a cosine wave.
float Rise(float share) {
    return 0.5f - 0.5f * std::cos(std::clamp(share, 0.0f, 1.0f) * Turn / 2);
}

std::size_t SampleOf(const Note& note) {
    return static_cast<std::size_t>(note.Start) * SoundRate / 1000;
}

void Strike(const Note& note, std::vector<float>& samples) {
    const Body& body = *note.On;
    const std::size_t start = SampleOf(note);
    for (const Body::Partial& partial : body.Partials) {
        if (partial.Level == 0) continue;
        const float fading = partial.Fading * note.Fading;
        const float level = partial.Level * LevelOf(note.Level);
        // A sound ends where it is 90 dB quieter, because the file wouldn't contain the rest.
        const auto end =
            std::min(samples.size(), start + static_cast<std::size_t>(1.5f * fading * SoundRate));
        for (std::size_t i = start; i < end; ++i) {
            const float time = TimeOf(i - start);
            samples[i] += level * LevelOf(-60 * time / fading) * Rise(time / body.Attack) *
                          Sine(PitchOf(note.Key) * partial.Pitch, i - start);
        }
    }
}

void Knock(const Note& note, std::vector<float>& samples) {
    constexpr float knockTime = 0.004f;
    const std::size_t start = SampleOf(note);
    std::uint32_t chance = static_cast<std::uint32_t>(note.Key);
    float noise = 0;
    for (std::size_t i = start; i < samples.size() && TimeOf(i - start) < knockTime; ++i) {
        const float time = TimeOf(i - start);
        chance = chance * 1664525u + 1013904223u;
        const float white = static_cast<float>(chance >> 8) / 8'388'608.0f - 1;
        noise += 0.2f * (white - noise);  // removes high sounds, so the noise is duller
        samples[i] += note.On->Knock * LevelOf(note.Level) * noise * (1 - time / knockTime) *
                      Rise(time / note.On->Attack);
    }
}

void Glide(const Note& note, std::vector<float>& samples) {
    const std::size_t start = SampleOf(note);
    float phase = 0;
    for (std::size_t i = start; i < samples.size(); ++i) {
        const float share = static_cast<float>(i - start) / static_cast<float>(samples.size() - start);
        phase += Turn * PitchOf(note.Key) * std::exp2(share) / SoundRate;
        samples[i] += LevelOf(note.Level) * std::sin(phase) * Rise(4 * share) * Rise(2 * (1 - share));
    }
}

}  // namespace

const Body* FindBody(std::string_view name) {
    const auto found = std::ranges::find_if(Bodies, [&](const Body& body) { return body.Name == name; });
    return found == std::end(Bodies) ? nullptr : found;
}

std::vector<float> Render(const Score& score) {
    std::vector<float> samples(static_cast<std::size_t>(score.Length) * SoundRate / 1000);
    for (const Note& note : score.Notes) {
        if (note.On->Name == "glide") {
            Glide(note, samples);
        } else {
            Strike(note, samples);
            Knock(note, samples);
        }
    }

    // The end of the sound fades, because a note may still be heard there.
    const std::size_t tail = std::min<std::size_t>(samples.size() / 5, SoundRate / 2);
    for (std::size_t i = 0; i < tail; ++i) {
        samples[samples.size() - 1 - i] *= Rise(static_cast<float>(i) / static_cast<float>(tail));
    }
    float loudest = 0;
    for (const float sample : samples) loudest = std::max(loudest, std::abs(sample));
    const float level = loudest > 0 ? LevelOf(score.Peak) / loudest : 0;
    for (float& sample : samples) sample *= level;
    return samples;
}

}  // namespace tools
