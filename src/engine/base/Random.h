#pragma once

#include <cstdint>

namespace engine {

/// Random numbers that a test can repeat: the same seed gives the same numbers on every machine.
class RandomSource {
public:
    RandomSource();  // seeded by the system
    explicit RandomSource(std::uint64_t seed) { Seed(seed); }
    void Seed(std::uint64_t seed);

    std::uint64_t Next();
    /// A random number from 0 to below 1.
    float Float() { return static_cast<float>(Next() >> 40) * 0x1p-24f; }
    double Double() { return static_cast<double>(Next() >> 11) * 0x1p-53; }
    float Range(float from, float to) { return from + (to - from) * Float(); }
    /// A random number from `from` to below `to`. An empty range gives `from`.
    int Int(int from, int to);

private:
    std::uint64_t _state[4];
};

RandomSource& Random();

}  // namespace engine
