#include "tools/sounds/Loudness.h"

#include "tools/sounds/Synth.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>
#include <vector>

namespace tools {

namespace {

/// A filter of second order, with the usual names of its factors.
struct Filter {
    double B0, B1, B2, A1, A2;

    void Apply(std::vector<double>& samples) const {
        double x1 = 0, x2 = 0, y1 = 0, y2 = 0;
        for (double& sample : samples) {
            const double y = B0 * sample + B1 * x1 + B2 * x2 - A1 * y1 - A2 * y2;
            x2 = std::exchange(x1, sample);
            y2 = std::exchange(y1, y);
            sample = y;
        }
    }
};

// Filters for the effect of a person's head, and of the ear, which hears deep sounds less well. They are for
// 48,000 samples a second.
constexpr Filter Head{
    1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585};
constexpr Filter Ear{1, -2, 1, -1.99004745483398, 0.99007225036621};

Filter HighPass(double pitch, double resonance) {
    const double turn = 2 * std::numbers::pi * pitch / SoundRate, cosine = std::cos(turn);
    const double alpha = std::sin(turn) / (2 * resonance), all = 1 + alpha;
    return {(1 + cosine) / 2 / all,
        -(1 + cosine) / all,
        (1 + cosine) / 2 / all,
        -2 * cosine / all,
        (1 - alpha) / all};
}

double Lufs(double power) {
    return -0.691 + 10 * std::log10(2 * power + 1e-12);
}

/// The power of a sound in each part of 0.4 s.
std::vector<double> Powers(const std::vector<double>& samples, std::size_t step) {
    constexpr std::size_t length = SoundRate * 4 / 10;
    std::vector<double> sums(samples.size() + 1), powers;
    for (std::size_t i = 0; i < samples.size(); ++i) sums[i + 1] = sums[i] + samples[i] * samples[i];
    for (std::size_t i = 0; i + length < sums.size(); i += step) {
        powers.push_back((sums[i + length] - sums[i]) / length);
    }
    return powers;
}

/// The average power of all parts of a sound that are louder than `quietest`.
double Mean(const std::vector<double>& powers, double quietest) {
    double sum = 0;
    int count = 0;
    for (const double power : powers) {
        if (Lufs(power) > quietest) sum += power, ++count;
    }
    return count > 0 ? sum / count : 0;
}

}  // namespace

Loudness LoudnessOf(std::span<const float> samples, Listener listener) {
    constexpr std::size_t around = SoundRate * 4 / 10;  // adds silence, so that a short sound fills one part
    std::vector<double> heard(samples.size() + 2 * around);
    std::ranges::copy(samples, heard.begin() + around);
    if (listener == Listener::Phone) {
        for (const double resonance : {0.5412, 1.3066}) HighPass(500, resonance).Apply(heard);
    }
    Head.Apply(heard);
    Ear.Apply(heard);
    const std::vector<double> all = Powers(heard, SoundRate / 50), some = Powers(heard, SoundRate / 10);
    constexpr double silence = -70;
    const double rough = Lufs(Mean(some, silence));
    return {Lufs(*std::ranges::max_element(all)), Lufs(Mean(some, std::max(silence, rough - 10)))};
}

}  // namespace tools
