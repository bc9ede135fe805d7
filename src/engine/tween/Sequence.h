#pragma once

#include "engine/tween/Tween.h"

namespace engine {

/// Tweens, waits and calls on a common timeline. The whole is a tween, too, with its own ease, delay and
/// loops.
///   Sequence(*this).Append(MoveX(rect, 40, 0.2f)).Join(Fade(image, 0, 0.2f)).Call([this] { ... });
/// If the owner of a part is gone, only that part ends, and the timeline keeps its length.
class Sequence final : public TweenOptions<Sequence> {
public:
    explicit Sequence(const Tracked& owner);

    /// Adds a tween or another sequence at the end of this sequence.
    Sequence& Append(const Tween& part);
    /// Adds a part that starts together with the last appended one. If it is a single tween with a delay, all
    /// parts joined after it start later, too.
    Sequence& Join(const Tween& part);
    Sequence& Insert(float time, const Tween& part);
    /// `Wait` and `Call` also go to the end of the sequence. Parts that are joined afterwards start after
    /// them.
    Sequence& Wait(float seconds);
    Sequence& Call(std::function<void()> function);
    Sequence& CallAt(float time, std::function<void()> function);
};

}  // namespace engine
