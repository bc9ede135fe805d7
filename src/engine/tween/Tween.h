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
    Yoyo,  // every second pass runs backwards
    Add,   // each pass goes on from where the last one ended; single tweens only
};
enum class Finish { None, Complete };

/// What a tween moves: a number, a point or a colour.
struct TweenValue {
    std::array<double, 4> Parts{};

    TweenValue() = default;
    template <class N>
    requires std::is_arithmetic_v<N> TweenValue(N number) : Parts{static_cast<double>(number)} {}
    TweenValue(Vec2 v) : Parts{v.X, v.Y} {}
    TweenValue(Color c) : Parts{c.R, c.G, c.B, c.A} {}

    template <class V>
    V As() const {
        const auto part = [this](int i) { return static_cast<float>(Parts[static_cast<std::size_t>(i)]); };
        if constexpr (std::is_arithmetic_v<V>) {
            return static_cast<V>(Parts[0]);
        } else if constexpr (std::is_same_v<V, Vec2>) {
            return {part(0), part(1)};
        } else {
            return V{part(0), part(1), part(2), part(3)};
        }
    }
};

/// What tweens and sequences share. Both are handles: they hold nothing alive, and empty or finished ones may
/// be asked and killed like any other. How it moves is said before it starts; later that throws.
class TweenHandle {
public:
    bool Active() const;   // from its making to its completion or kill, paused or not
    bool Playing() const;  // active and not paused
    void Pause();          // what is part of a sequence obeys the sequence alone
    void Play();
    /// Seconds of one pass, without the own delay.
    float Duration() const;

protected:
    TweenHandle() = default;

    void SetEase(const Curve& curve);
    void SetDelay(float seconds);
    void SetLoops(int count, Loop kind);
    void SetUnscaled();
    void SetTag(const void* tag);
    enum class Moment { Start, Complete, Kill };
    void SetCallback(Moment moment, std::function<void()> function);

    std::weak_ptr<Motion> _motion;

private:
    friend class TweenRunner;
};

template <class Self>
class TweenOptions : public TweenHandle {
public:
    Self& Ease(const Curve& curve) { return SetEase(curve), Me(); }
    Self& Ease(engine::Ease ease, float overshoot) { return SetEase(Curve(ease, overshoot)), Me(); }
    /// Once, before the first pass.
    Self& Delay(float seconds) { return SetDelay(seconds), Me(); }
    /// -1 goes on until it is killed.
    Self& Loops(int count, Loop kind = Loop::Restart) { return SetLoops(count, kind), Me(); }
    /// Goes on while the game's time stands still.
    Self& Unscaled() { return SetUnscaled(), Me(); }
    /// For KillTagged; any address will do.
    Self& Tag(const void* tag) { return SetTag(tag), Me(); }

    // One function each; a second one takes the place of the first.
    Self& OnStart(std::function<void()> f) { return SetCallback(Moment::Start, std::move(f)), Me(); }
    Self& OnComplete(std::function<void()> f) { return SetCallback(Moment::Complete, std::move(f)), Me(); }
    /// At every end, also after completion, also when its owner is gone.
    Self& OnKill(std::function<void()> f) { return SetCallback(Moment::Kill, std::move(f)), Me(); }

protected:
    TweenOptions() = default;
    explicit TweenOptions(const TweenHandle& handle) : TweenHandle(handle) {}

private:
    Self& Me() { return static_cast<Self&>(*this); }
};

/// A value on its way. It runs by itself from the next tween step on, unless a sequence takes it over.
///   To(group, &CanvasGroup::Alpha, 1.f, 0.3f).Ease(Ease::OutBack, 2).OnComplete([this] { ... });
class Tween : public TweenOptions<Tween> {
public:
    Tween() = default;
    /// A sequence is a tween to whoever keeps or kills it.
    template <class Other>
    Tween(const TweenOptions<Other>& other) : TweenOptions<Tween>(other) {}

    Tween& From(const TweenValue& value);         // written at once
    Tween& FromAtStart(const TweenValue& value);  // written when it starts
    /// The end is counted from where the value stands at the start.
    Tween& Relative();

private:
    friend class TweenRunner;
    explicit Tween(const std::shared_ptr<Motion>& motion) { _motion = motion; }
};

enum class Turn {
    Shortest,  // at exactly half a turn the written way
    Written,
};

/// How a tween reaches the value that it moves.
struct TweenTarget {
    std::function<TweenValue()> Read;  // asked once, at the start
    std::function<void(const TweenValue&)> Write;
    bool IsShortestTurn = false;  // the value is an angle
};
/// Dies with the owner, as by `Kill`.
Tween MakeTween(const Tracked& owner,
    const std::type_info& ownerType,
    TweenTarget target,
    const TweenValue& end,
    float seconds);

/// Moves a public field. What must be told about a change has its own function in Targets.h.
template <std::derived_from<Tracked> T, class C, class V>
requires std::derived_from<T, C> Tween To(T& owner, V C::*field, std::type_identity_t<V> end, float seconds) {
    return MakeTween(owner,
        typeid(owner),
        {[&owner, field] { return TweenValue(owner.*field); },
            [&owner, field](const TweenValue& value) { owner.*field = value.As<V>(); }},
        end,
        seconds);
}

/// Moves a part of one: To(node, 2, 1.f, [](Node& n) -> float& { return n.Scale.X; });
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

/// Moves what has functions to read and to write it.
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

/// Calls a function with all values on the way. Numbers are floats; `Count` gives whole ones.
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

/// Calls a function once, after so many seconds.
Tween After(const Tracked& owner, float seconds, std::function<void()> function);

/// Stops it where it is; only its kill callback runs. `Finish::Complete` takes it and all its parts to their
/// ends first, with their completion callbacks, but without the functions placed by `Call` and `CallAt`.
/// An endless one just stops.
void Kill(const TweenHandle& tween, Finish how = Finish::None);
void KillTagged(const void* tag, Finish how = Finish::None);

/// Attaches the tweens to the frame. The engine calls it.
void StartTweens();

struct TweenFacts {
    std::string Owner;
    double Time = 0;  // since it was made
    double Length = 0;
    int Parts = 0;
    bool IsPaused = false;
};
std::vector<TweenFacts> RunningTweens();

}  // namespace engine
