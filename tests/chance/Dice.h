#pragma once

#include "engine/base/Random.h"

#include <cstddef>
#include <iterator>

namespace chance {

/// Dice with the same seed throw the same numbers. If two who throw side by side had the same seed, what one
/// does would always go together with what the other does.
class Dice final : public engine::RandomSource {
public:
    using engine::RandomSource::RandomSource;

    bool Happens(float share) { return Float() < share; }
    /// One of these things. There must be at least one.
    template <class Things>
    const auto& OneOf(const Things& things) {
        return things[static_cast<std::size_t>(Int(0, static_cast<int>(std::size(things))))];
    }
    /// One of these things, by their `Weight`.
    template <class T, std::size_t N>
    const T& ByWeight(const T (&things)[N]) {
        int sum = 0;
        for (const T& thing : things) sum += thing.Weight;
        const T* chosen = things;
        for (int number = Int(0, sum); number >= chosen->Weight; ++chosen) number -= chosen->Weight;
        return *chosen;
    }
};

}  // namespace chance
