#pragma once

#include "engine/base/Ref.h"

#include <functional>

namespace gameplay {

/// The player may want all their data gone. Whoever keeps some gives the function that erases them; it is
/// called while the owner lives.
void WhenUserDataIsRemoved(const engine::Tracked& owner, std::function<void()> erase);

}  // namespace gameplay
