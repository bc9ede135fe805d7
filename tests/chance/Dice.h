#pragma once

#include "engine/base/Random.h"

#include <cstddef>

namespace chance {

class Dice final : public engine::RandomSource {
public:
    using engine::RandomSource::RandomSource;

    bool Happens(float share) { return Float() < share; }
    template <class T, std::size_t N>
    const T& OneOf(const T (&things)[N]) {
        return things[Int(0, static_cast<int>(N))];
    }
};

}  // namespace chance
