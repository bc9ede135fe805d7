#pragma once

#include "engine/tween/Tween.h"

namespace engine {

/// Tweens, waits and calls on one timeline, which is itself a tween with its own ease, delay and loops.
///   Sequence(*this).Append(MoveX(rect, 40, 0.2f)).Join(Fade(image, 0, 0.2f)).Call([this] { ... });
/// A part may die before the others; the timeline keeps its length.
class Sequence final : public TweenOptions<Sequence> {
public:
    explicit Sequence(const Tracked& owner);

    /// At the present end.
    Sequence& Append(const Tween& part);
    /// Together with the last appended part. A joined single tween's own delay holds for those joined after
    /// it, too; a sequence keeps its delay to itself.
    Sequence& Join(const Tween& part);
    Sequence& Insert(float time, const Tween& part);
    /// What is joined after a wait or a call starts behind it.
    Sequence& Wait(float seconds);
    Sequence& Call(std::function<void()> function);
    Sequence& CallAt(float time, std::function<void()> function);
};

}  // namespace engine
