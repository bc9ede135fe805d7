#pragma once

#include "engine/base/Math.h"

#include <optional>
#include <string>

namespace engine {

/// A button that loses taps on what is seen of it, because an invisible part of another button lies there.
struct TapFault {
    std::string Says;
    Box Face, Area;  // where both are now, in units
    bool operator==(const TapFault&) const = default;
};

std::optional<TapFault> FindTapFault();

}  // namespace engine
