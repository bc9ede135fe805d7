#pragma once

#include "engine/base/Ref.h"

#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

class RoutineHandle;

/// What a routine waits for, such as some seconds or a condition. The functions below make one.
class Wait {
public:
    enum class Kind { NextFrame, Seconds, RealSeconds, Until, EndOfFrame };

    bool await_ready() const noexcept { return false; }
    template <class P>
    void await_suspend(std::coroutine_handle<P> handle) {
        handle.promise().Waiting = std::move(*this);
    }
    void await_resume() const noexcept {}

private:
    friend class RoutineRunner;
    friend class WaitInTime;
    friend Wait NextFrame();
    friend Wait Seconds(float seconds);
    friend Wait RealSeconds(float seconds);
    friend Wait UntilHolds(std::function<bool()> condition);
    friend Wait EndOfFrame();

    Kind _kind = Kind::NextFrame;
    double _until = 0;
    std::function<bool()> _condition;
    const char* _what = nullptr;
};

Wait NextFrame();
Wait Seconds(float seconds);      // in scaled time
Wait RealSeconds(float seconds);  // by the steady clock, which goes on while the device sleeps
Wait EndOfFrame();
Wait UntilHolds(std::function<bool()> condition);
/// Waits until a condition is true. It is checked in every frame. It may capture references, `this` and
/// numbers, but nothing with a destructor: GCC 12 would run that twice.
///
/// Use this form, which has no time limit, only for what the player or a clock decides, and for requests,
/// which always end.
template <class F>
Wait Until(F condition) {
    static_assert(std::is_trivially_destructible_v<F>, "capture by reference or `this`, not by value");
    return UntilHolds(std::move(condition));
}

/// A time limit for a wait, and a few words for what the routine waits for. If the time runs out, a log
/// message says so.
struct AtMost {
    float Seconds;
    const char* What;
};

class WaitInTime final : public Wait {
public:
    WaitInTime(Wait wait, AtMost limit) : Wait(std::move(wait)), _limit(limit) {}
    template <class P>
    void await_suspend(std::coroutine_handle<P> handle) {
        Limit();
        Wait::await_suspend(handle);
    }
    bool await_resume() const noexcept { return !_isInVain; }

private:
    void Limit();

    AtMost _limit;
    bool _isInVain = false;
};

/// Waits for a condition with a time limit: for all that depends on other code. Returns whether it came true:
///   if (!co_await Until([this] { return _hasLanded; }, AtMost{3, "the gifts"})) ShowThemAtOnce();
template <class F>
WaitInTime Until(F condition, AtMost limit) {
    return {Until(std::move(condition)), limit};
}

/// The type that a routine function returns. Never call such a function yourself; give it to `Run`.
class Routine {
public:
    struct promise_type {
        Wait Waiting;
        std::exception_ptr Thrown;
        Routine get_return_object() {
            return Routine(std::coroutine_handle<promise_type>::from_promise(*this));
        }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { Thrown = std::current_exception(); }
        /// A routine can wait for any `Wait`. Some return a value: `auto x = co_await …`.
        template <std::derived_from<Wait> W>
        W&& await_transform(W&& wait) {
            return std::move(wait);
        }
        Wait await_transform(const RoutineHandle& other);  // waits until the other routine has ended
    };

    Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, nullptr)) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine() {
        if (_handle) _handle.destroy();
    }

private:
    friend class RoutineRunner;
    explicit Routine(std::coroutine_handle<promise_type> handle) : _handle(handle) {}
    std::coroutine_handle<promise_type> _handle;
};

/// A handle to stop a routine or to ask whether it still runs. It keeps nothing alive, and may be empty.
class RoutineHandle {
public:
    void Stop();
    bool Running() const;

private:
    friend class RoutineRunner;
    std::weak_ptr<struct RunningRoutine> _running;
};

/// Starts a routine, which ends with its owner at the latest. Its first step runs inside this call. If the
/// owner isn't awake (a component on an inactive node), nothing starts and the handle is empty.
///   Run(*this, [this]() -> Routine { co_await Seconds(0.3f); Open(); });
RoutineHandle Run(Tracked& owner, std::function<Routine()> function);
void StopAll(const Tracked& owner);

/// Adds the routines to the frame. Called once at the start.
void StartRoutines();

struct RoutineFacts {
    std::string Owner;
    std::string Waiting;
};
std::vector<RoutineFacts> RunningRoutines();

}  // namespace engine
