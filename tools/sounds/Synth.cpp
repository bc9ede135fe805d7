#include "tools/sounds/Synth.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

namespace tools {

namespace {

struct Partial {
    float Pitch;  // times the note's
    float Level;
    float Fading;  // seconds until it is 60 dB down
};

struct Material {
    Partial Partials[3];
    float Attack;  // seconds
    float Knock;   // level of the noise of the first touch
};

constexpr Material wood{{{1, 1, 0.32f}, {3.93f, 0.22f, 0.1f}, {9.2f, 0.07f, 0.04f}}, 0.002f, 0.04f};
constexpr Material glass{{{1, 1, 0.9f}, {2.76f, 0.3f, 0.45f}, {5.4f, 0.1f, 0.2f}}, 0.003f, 0};

constexpr float turn = 2 * std::numbers::pi_v<float>;

float PitchOf(int key) {
    return 440 * std::exp2(static_cast<float>(key - 69) / 12);
}

float TimeOf(std::size_t sample) {
    return static_cast<float>(sample) / SoundRate;
}

// Whole waves are dropped before the float could lose the rest.
float Sine(float pitch, std::size_t sample) {
    const double waves = static_cast<double>(pitch) * static_cast<double>(sample) / SoundRate;
    return std::sin(turn * static_cast<float>(waves - std::floor(waves)));
}

// Half a cosine wave from 0 to 1.
float Rise(float share) {
    return 0.5f - 0.5f * std::cos(std::clamp(share, 0.0f, 1.0f) * turn / 2);
}

void Strike(const Note& note, std::vector<float>& samples) {
    const Material& body = note.On == Body::Wood ? wood : glass;
    const std::size_t start = static_cast<std::size_t>(note.Start) * SoundRate / 1000;
    std::uint32_t chance = static_cast<std::uint32_t>(note.Key);
    float noise = 0;
    for (std::size_t i = start; i < samples.size(); ++i) {
        const float time = TimeOf(i - start);
        float sum = 0;
        for (const Partial& partial : body.Partials) {
            const float fade = std::pow(10.0f, -3 * time / (partial.Fading * note.Fading));
            sum += partial.Level * fade * Sine(PitchOf(note.Key) * partial.Pitch, i - start);
        }
        if (constexpr float knockTime = 0.004f; time < knockTime) {
            chance = chance * 1664525u + 1013904223u;
            const float white = static_cast<float>(chance >> 8) / 8'388'608.0f - 1;
            noise += 0.2f * (white - noise);  // dull: only its lower half is left
            sum += body.Knock * noise * (1 - time / knockTime);
        }
        samples[i] += sum * Rise(time / body.Attack);
    }
}

void AddGlide(const Recipe& recipe, std::vector<float>& samples) {
    float phase = 0;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        const float share = static_cast<float>(i) / static_cast<float>(samples.size());
        phase += turn * PitchOf(recipe.Notes.front().Key) * std::exp2(share) / SoundRate;
        samples[i] += recipe.Glide * std::sin(phase) * Rise(4 * share) * Rise(2 * (1 - share));
    }
}

}  // namespace

std::vector<float> Render(const Recipe& recipe) {
    std::vector<float> samples(static_cast<std::size_t>(recipe.Length) * SoundRate / 1000);
    for (const Note& note : recipe.Notes) Strike(note, samples);
    if (recipe.Glide > 0) AddGlide(recipe, samples);

    // The tail ends softly even where a note isn't quite over.
    const std::size_t tail = samples.size() / 5;
    for (std::size_t i = 0; i < tail; ++i) {
        samples[samples.size() - 1 - i] *= Rise(static_cast<float>(i) / static_cast<float>(tail));
    }
    float loudest = 0;
    for (const float sample : samples) loudest = std::max(loudest, std::abs(sample));
    const float level = std::pow(10.0f, recipe.Peak / 20) / loudest;
    for (float& sample : samples) sample *= level;
    return samples;
}

}  // namespace tools
