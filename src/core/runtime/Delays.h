#pragma once

#include "engine/run/Routine.h"

#include <functional>

namespace core {

/// Runs the action at the end of the n-th frame from now, this one being the first: after layout, when all
/// sizes are known. With 0 frames it runs inside the call.
engine::RoutineHandle DelayFrames(engine::Tracked& owner, std::function<void()> action, int frames = 1);

enum class Time { Scaled, Real };

/// Runs the action after so many seconds; with none, in the next frame. Unlike `engine::After` it may go by
/// the steady clock, which counts sleep, and ends when the owner's node is switched off.
engine::RoutineHandle InvokeAction(
    engine::Tracked& owner, std::function<void()> action, float seconds, Time time = Time::Scaled);

}  // namespace core
