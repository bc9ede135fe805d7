#include "engine/base/Random.h"

#include "engine/base/Singletons.h"

#include <bit>
#include <random>

namespace engine {

RandomSource& Random() {
    return Singleton<RandomSource>();
}

RandomSource::RandomSource() {
    std::random_device device;
    Seed(static_cast<std::uint64_t>(device()) << 32 | device());
}

void RandomSource::Seed(std::uint64_t seed) {
    for (std::uint64_t& part : _state) {  // splitmix64 makes very different states of similar seeds
        std::uint64_t z = seed += 0x9E3779B97F4A7C15u;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9u;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EBu;
        part = z ^ (z >> 31);
    }
}

std::uint64_t RandomSource::Next() {  // the algorithm xoshiro256**
    const std::uint64_t result = std::rotl(_state[1] * 5, 7) * 9;
    const std::uint64_t t = _state[1] << 17;
    _state[2] ^= _state[0];
    _state[3] ^= _state[1];
    _state[1] ^= _state[2];
    _state[0] ^= _state[3];
    _state[2] ^= t;
    _state[3] = std::rotl(_state[3], 45);
    return result;
}

int RandomSource::Int(int from, int to) {
    if (to <= from) return from;
    const auto span = static_cast<std::uint64_t>(static_cast<std::int64_t>(to) - from);
    return static_cast<int>(from + static_cast<std::int64_t>((Next() >> 32) * span >> 32));
}

}  // namespace engine
