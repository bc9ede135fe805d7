#pragma once

#include "engine/tween/Tween.h"

#include <limits>
#include <optional>

namespace engine {

/// How a motion is taken to another time.
enum class Way {
    Play,      // with all callbacks
    Complete,  // without those that stand on the timeline
    Silent,    // only the values: backwards, or over ground passed before
    Near,      // only the values, right up to a moment at which something is about to happen
};

/// A tween or sequence as it runs, in its own time: 0 is its start, its delay included. It is owned by the
/// runner or by the sequence that it is part of.
class Motion : public std::enable_shared_from_this<Motion> {
public:
    /// Sums of frame times and float seconds miss a stated time by less than this.
    static constexpr double Hair = 5e-7;
    static constexpr double Never = std::numeric_limits<double>::infinity();

    virtual ~Motion() = default;

    double Delay = 0;
    double Length = 0;  // of one pass
    int Loops = 1;      // -1: endless
    Loop LoopKind = Loop::Restart;
    Curve Ease;
    const void* Tag = nullptr;
    std::shared_ptr<Life> Owner;
    const std::type_info* OwnerType = nullptr;
    std::array<std::function<void()>, 3> Callbacks;  // by moment
    Motion* Parent = nullptr;                        // the sequence that owns it

    // Only for those without a parent.
    bool IsUnscaled = false;
    bool IsPaused = false;
    double Elapsed = 0;
    double LastClock = 0;  // up to which Elapsed counts

    bool IsEndless() const { return Loops < 0; }
    double Total() const;
    bool IsActive() const { return !_isOver; }
    bool HasBegun() const { return _hasBegun; }

    /// Takes the values, and what lies between, to a time from 0 to Total.
    void Seek(double time, Way way);
    /// To before its start: all values as they were then.
    virtual void Rewind() = 0;
    /// It came to its end: completion, then the kill callback. Inside a loop the latter waits for the loop's
    /// end.
    void Arrive();
    void Kill(Finish how);
    /// What it moves is gone: nothing is written any more, not even on the way back through its time.
    void Abandon() { _isStopped = true; }
    /// The next time, up to the limit, at which something starts, ends or is called.
    virtual double NextStop(double limit) const { return Total() <= limit + Hair ? Total() : Never; }
    virtual std::vector<std::shared_ptr<Motion>> Parts() const { return {}; }
    /// How much of its time can pass before it moves anything or calls anybody.
    double RestsFor() const;

protected:
    struct Place {
        int Pass = 0;
        double Time = 0;  // in that pass
    };
    Place PlaceAt(double time) const;
    bool IsBackward(int pass) const { return LoopKind == Loop::Yoyo && pass % 2 == 1; }
    /// Whether it or a sequence around it was stopped, maybe by the callback that just ran.
    bool IsCut() const;
    bool IsStopped() const { return _isStopped; }
    double Time() const { return _time; }
    static void Run(std::function<void()>& function);

private:
    void Run(int moment) { Run(Callbacks[static_cast<std::size_t>(moment)]); }
    void RunLast();
    void EndParts();  // after a loop: their kill callbacks waited for it
    bool IsInLoop() const;

    virtual void Begin() = 0;
    virtual void MoveTo(Place place, Way way) = 0;
    virtual double RestInPass() const = 0;  // of a motion that has begun

    double _time = 0;
    bool _hasBegun = false;
    bool _isOver = false;     // completed or killed; its callbacks have run or are running
    bool _isStopped = false;  // its values are left alone from now on
};

/// A single value.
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

    std::optional<double> _writtenAt;  // nothing is written twice for one moment
};

}  // namespace engine
