#pragma once

#include "engine/run/Routine.h"

#include <functional>

namespace ui {

/// Calls once when a finger comes down anywhere: for celebrations, which a tap cuts short.
engine::RoutineHandle OnNextPress(engine::Tracked& owner, std::function<void()> action);

}  // namespace ui
