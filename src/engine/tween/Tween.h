#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Math.h"
#include "engine/base/Ref.h"

#include <array>
#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <typeinfo>
#include <utility>
#include <vector>

namespace engine {

class Motion;

enum class Loop {
    Restart,
    Yoyo,  // every second repetition runs backwards
    Add,   // each repetition goes on from where the last one ended; not for sequences
};
enum class Finish { None, Complete };

/// A value that a tween can change: a number, a point or a color.
struct TweenValue {
    std::array<double, 4> Parts{};

    TweenValue() = default;
    template <class N>
    requires std::is_arithmetic_v<N> TweenValue(N number) : Parts{static_cast<double>(number)} {}
    TweenValue(Vec2 v) : Parts{v.X, v.Y} {}
    TweenValue(Color c) : Parts{c.R, c.G, c.B, c.A} {}

    template <class V>
    V As() const {
        const auto part = [this](int i) { return static_cast<float>(Parts[i]); };
        if constexpr (std::is_arithmetic_v<V>) {
            return static_cast<V>(Parts[0]);
        } else if constexpr (std::is_same_v<V, Vec2>) {
            return {part(0), part(1)};
        } else {
            return V{part(0), part(1), part(2), part(3)};
        }
    }
};

/// The common base of tweens and sequences. Both are only handles: they keep nothing alive, and may be empty
/// or refer to a tween that has ended. Settings such as `Ease` must be made before the tween starts; later
/// they throw.
class TweenHandle {
public:
    bool Active() const;   // true until it is completed or killed, also while paused
    bool Playing() const;  // active and not paused; parts of a sequence follow the sequence
    void Pause();          // has no effect on a part of a sequence
    void Play();
    /// The seconds of one repetition, without the delay.
    float Duration() const;

protected:
    TweenHandle() = default;

    void SetEase(const Curve& curve);
    void SetDelay(float seconds);
    void SetLoops(int count, Loop kind);
    void SetUnscaled();
    void SetTag(const void* tag);
    void SetOnComplete(std::function<void()> function);
    void SetOnKill(std::function<void()> function);

    std::weak_ptr<Motion> _motion;

private:
    friend class TweenRunner;
};

template <class Self>
class TweenOptions : public TweenHandle {
public:
    Self& Ease(const Curve& curve) { return SetEase(curve), Me(); }
    Self& Ease(engine::Ease ease, float overshoot) { return SetEase(Curve(ease, overshoot)), Me(); }
    /// The delay before the first repetition.
    Self& Delay(float seconds) { return SetDelay(seconds), Me(); }
    /// The number of repetitions. With -1, the tween runs until it is killed.
    Self& Loops(int count, Loop kind = Loop::Restart) { return SetLoops(count, kind), Me(); }
    /// Lets the tween run while the game's time stands still.
    Self& Unscaled() { return SetUnscaled(), Me(); }
    /// Sets a tag for `KillTagged`. Any address can be one.
    Self& Tag(const void* tag) { return SetTag(tag), Me(); }

    // The tween has one callback for each of these events. A new one replaces the older one.
    Self& OnComplete(std::function<void()> f) { return SetOnComplete(std::move(f)), Me(); }
    /// Called at the end in any case: after completion, after `Kill`, and when the owner is gone.
    Self& OnKill(std::function<void()> f) { return SetOnKill(std::move(f)), Me(); }

protected:
    TweenOptions() = default;
    explicit TweenOptions(const TweenHandle& handle) : TweenHandle(handle) {}

private:
    Self& Me() { return static_cast<Self&>(*this); }
};

/// Changes a value over time. It starts by itself at the next `Step::Tweens`, unless it is added to a
/// sequence.
///   To(group, &CanvasGroup::Alpha, 1.f, 0.3f).Ease(Ease::OutBack, 2).OnComplete([this] { ... });
class Tween : public TweenOptions<Tween> {
public:
    Tween() = default;
    /// A sequence can be stored and killed as a `Tween`.
    template <class Other>
    Tween(const TweenOptions<Other>& other) : TweenOptions<Tween>(other) {}

    Tween& From(const TweenValue& value);         // begins at this value, which is set at once
    Tween& FromAtStart(const TweenValue& value);  // begins at this value, which is set when the tween starts
    /// Adds the tween's start value to its end value: a move to 10 becomes a move by 10.
    Tween& Relative();

private:
    friend class TweenRunner;
    explicit Tween(const std::shared_ptr<Motion>& motion) { _motion = motion; }
};

enum class Turn {
    Shortest,  // an angle goes the shorter way round; half a turn keeps its direction
    Written,
};

/// The functions with which a tween reads and writes its value.
struct TweenTarget {
    std::function<TweenValue()> Read;  // called once, at the start
    std::function<void(const TweenValue&)> Write;
    bool IsShortestTurn = false;  // the value is an angle and takes the shorter way
};
/// Makes a tween that is killed when its owner is gone.
Tween MakeTween(const Tracked& owner,
    const std::type_info& ownerType,
    TweenTarget target,
    const TweenValue& end,
    float seconds);

/// Changes a public field. If setting a value must also call something, use the functions in Targets.h.
template <std::derived_from<Tracked> T, class C, class V>
requires std::derived_from<T, C> Tween To(T& owner, V C::*field, std::type_identity_t<V> end, float seconds) {
    return MakeTween(owner,
        typeid(owner),
        {[&owner, field] { return TweenValue(owner.*field); },
            [&owner, field](const TweenValue& value) { owner.*field = value.As<V>(); }},
        end,
        seconds);
}

/// Changes a part of a field: To(node, 2, 1.f, [](Node& n) -> float& { return n.Scale.X; });
template <std::derived_from<Tracked> T, std::invocable<T&> Part>
Tween To(T& owner, const TweenValue& end, float seconds, Part part) {
    using V = std::decay_t<std::invoke_result_t<Part, T&>>;
    return MakeTween(owner,
        typeid(owner),
        {[&owner, part] { return TweenValue(part(owner)); },
            [&owner, part](const TweenValue& value) { part(owner) = value.As<V>(); }},
        end,
        seconds);
}

/// Changes a value that has one function to read it and one to write it.
///   To(node, place, 1.f, &Node::Position, &Node::SetPosition);
template <std::derived_from<Tracked> T, class Read, class Write>
Tween To(T& owner, const TweenValue& end, float seconds, Read read, Write write) {
    using V = std::decay_t<std::invoke_result_t<Read, T&>>;
    return MakeTween(owner,
        typeid(owner),
        {[&owner, read] { return TweenValue(std::invoke(read, owner)); },
            [&owner, write](const TweenValue& value) { std::invoke(write, owner, value.As<V>()); }},
        end,
        seconds);
}

/// Goes from one value to another, and calls a function with each value on the way. Numbers are floats; for
/// whole ones see `Count`.
template <class V, class F>
Tween Value(const Tracked& owner, V from, std::type_identity_t<V> to, float seconds, F function) {
    using Given = std::conditional_t<std::is_arithmetic_v<V>, float, V>;
    return MakeTween(owner,
        typeid(owner),
        {nullptr, [function = std::move(function)](const TweenValue& v) mutable { function(v.As<Given>()); }},
        to,
        seconds)
        .FromAtStart(from);
}

/// Calls a function once, after some seconds.
Tween After(const Tracked& owner, float seconds, std::function<void()> function);

/// Stops a tween where it is and runs only its kill callback. With `Finish::Complete`, it and all its parts
/// first get their last values and run their completion callbacks, but not the functions placed by `Call` and
/// `CallAt`. An endless tween just stops.
void Kill(const TweenHandle& tween, Finish how = Finish::None);
void KillTagged(const void* tag, Finish how = Finish::None);

/// Adds tweens to the frame. Called once at the start.
void StartTweens();

struct TweenFacts {
    std::string Owner;
    double Time = 0;  // seconds since the tween was made
    double Length = 0;
    int Parts = 0;
    bool IsPaused = false;
};
std::vector<TweenFacts> RunningTweens();

}  // namespace engine
