#pragma once

#include "engine/tween/Tween.h"

#include <limits>
#include <optional>

namespace engine {

/// How a motion gets to another time, and which callbacks run on the way.
enum class Way {
    Play,      // all callbacks run
    Complete,  // callbacks run, except those placed by `Call` and `CallAt`
    Silent,    // only values change: for moving backwards and for times that were passed before
    Near,      // only values change, up to the time of the next callback
};

/// A running tween or sequence. Its time is 0 at its start and includes its delay. It belongs to the runner
/// or to a sequence.
class Motion : public std::enable_shared_from_this<Motion> {
public:
    /// The largest rounding error in sums of frame times.
    static constexpr double Hair = 5e-7;
    static constexpr double Never = std::numeric_limits<double>::infinity();

    virtual ~Motion() = default;

    double Delay = 0;
    double Length = 0;  // the seconds of one repetition
    int Loops = 1;      // -1 for no end
    Loop LoopKind = Loop::Restart;
    Curve Ease;
    const void* Tag = nullptr;
    std::shared_ptr<Life> Owner;
    const std::type_info* OwnerType = nullptr;
    std::function<void()> OnComplete, OnKill;
    Motion* Parent = nullptr;  // the sequence that contains it

    // These values are used only if the motion isn't part of a sequence.
    bool IsUnscaled = false;
    bool IsPaused = false;
    double Elapsed = 0;
    double LastClock = 0;  // the clock's time when `Elapsed` was updated

    bool IsEndless() const { return Loops < 0; }
    double Total() const;
    bool IsActive() const { return !_isOver; }
    bool HasBegun() const { return _hasBegun; }

    /// Sets all values to a time from 0 to `Total()`. Callbacks in between run as `way` says.
    void Seek(double time, Way way);
    /// Sets all values back to what they were before the start.
    virtual void Rewind() = 0;
    /// Ends the motion at its last value: runs the completion callback, then the kill callback. If the motion
    /// is repeated inside a sequence, the kill callback waits for the last repetition.
    void Arrive();
    void Kill(Finish how);
    /// Stops writing values forever, because the object with these values is gone.
    void Abandon() { _isStopped = true; }
    /// The next time at which a part starts or ends, or a callback runs. `Never` if that is after the limit.
    virtual double NextStop(double limit) const { return Total() <= limit + Hair ? Total() : Never; }
    virtual std::vector<std::shared_ptr<Motion>> Parts() const { return {}; }
    /// The seconds for which the motion needs no frame: it changes no value and calls nothing.
    double RestsFor() const;

protected:
    struct Place {
        int Pass = 0;
        double Time = 0;  // seconds since the start of this repetition
    };
    Place PlaceAt(double time) const;
    bool IsBackward(int pass) const { return LoopKind == Loop::Yoyo && pass % 2 == 1; }
    /// Whether this motion or a sequence around it was stopped. A callback may do that at any time.
    bool IsCut() const;
    bool IsStopped() const { return _isStopped; }
    double Time() const { return _time; }
    static void Run(std::function<void()>& function);

private:
    void RunLast();
    void EndParts();  // runs the kill callbacks of parts that were repeated
    bool IsInLoop() const;

    virtual void Begin() = 0;
    virtual void MoveTo(Place place, Way way) = 0;
    /// The seconds for which the motion needs no frame. Only called when it has begun.
    virtual double RestInPass() const = 0;

    double _time = 0;
    bool _hasBegun = false;
    bool _isOver = false;     // completed or killed; its last callbacks have run or are running
    bool _isStopped = false;  // its values don't change any more
};

/// A motion that changes one value.
class ValueMotion final : public Motion {
public:
    TweenTarget Target;
    TweenValue Start;
    TweenValue End;
    bool HasStart = false;
    bool IsRelative = false;

    void Rewind() override;

private:
    void Begin() override;
    void MoveTo(Place place, Way way) override;
    double RestInPass() const override;
    void Write(const TweenValue& value);

    std::optional<double> _writtenAt;  // the time of the last written value, so that none is written twice
};

}  // namespace engine
