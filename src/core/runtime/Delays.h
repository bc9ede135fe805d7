#pragma once

#include "engine/run/Routine.h"

#include <functional>

namespace core {

/// Runs the action at the end of a frame, after the layout, when all sizes are known. `frames` is 1 for the
/// current frame and 2 for the next one; 0 runs the action at once.
engine::RoutineHandle DelayFrames(engine::Tracked& owner, std::function<void()> action, int frames = 1);

enum class Time { Scaled, Real };

/// Runs the action after some seconds; 0 means in the next frame. Unlike `engine::After`, it can use the
/// steady clock, which counts sleep, and it stops when the owner's node becomes inactive.
engine::RoutineHandle InvokeAction(
    engine::Tracked& owner, std::function<void()> action, float seconds, Time time = Time::Scaled);

}  // namespace core
