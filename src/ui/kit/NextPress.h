#pragma once

#include "engine/run/Routine.h"

#include <functional>

namespace ui {

/// Calls a function once, when a finger touches the screen anywhere. It lets a tap end a celebration.
engine::RoutineHandle OnNextPress(engine::Tracked& owner, std::function<void()> action);

}  // namespace ui
