#include "engine/run/Routine.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Guarded.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/data/Types.h"
#include "engine/run/Frame.h"

#include <algorithm>
#include <optional>

namespace engine {

struct RunningRoutine {
    std::function<Routine()> Function;  // holds the captured values while the steps run
    std::optional<Routine> Steps;
    std::shared_ptr<Life> Owner;
    std::string OwnerName;
    std::int64_t LastFrame = 0;  // the frame of its last step; the next step runs in a later one
    double LastStep = 0;         // the time of that step, by the steady clock
    bool IsStopped = false;
    bool IsInStep = false;
};

class RoutineRunner final : public LifeWatcher, public std::enable_shared_from_this<RoutineRunner> {
public:
    RoutineHandle Start(Tracked& owner, std::function<Routine()> function) {
        if (!owner.GetLife()->Lasts() || !owner.IsAwake()) return {};
        const auto routine = std::make_shared<RunningRoutine>();
        routine->Function = std::move(function);
        routine->Owner = owner.GetLife();
        routine->OwnerName = Types().NameOf(typeid(owner));
        routine->Owner->Watch(shared_from_this());
        _routines.push_back(routine);
        Guarded("routine", [&] { routine->Steps.emplace(routine->Function()); });
        if (routine->Steps) {
            Advance(*routine);
        } else {
            routine->IsStopped = true;
        }
        RoutineHandle handle;
        if (!routine->IsStopped) handle._running = routine;
        return handle;
    }

    void RunDue(bool isEndOfFrame) {
        const auto routines = _routines;
        const std::int64_t frame = Clock().Frame;
        for (const auto& routine : routines) {
            if (routine->IsStopped || routine->IsInStep || !IsDue(*routine, frame, isEndOfFrame)) continue;
            Advance(*routine);
        }
        std::erase_if(
            _routines, [](const auto& routine) { return routine->IsStopped && !routine->IsInStep; });
    }

    double RestsFor() {
        double shortest = Forever;
        for (const auto& routine : std::vector(_routines)) {
            if (!routine->IsStopped) shortest = std::min(shortest, RestOf(*routine));
        }
        return shortest;
    }

    void StopOwned(const Life* owner) {
        const auto routines = _routines;
        for (const auto& routine : routines) {
            if (routine->Owner.get() == owner) Stop(*routine);
        }
    }
    void OnLifeEnded(const Life& life) override { StopOwned(&life); }

    static void Stop(RunningRoutine& routine) {
        routine.IsStopped = true;
        if (!routine.IsInStep) Drop(routine);
    }

    std::vector<RoutineFacts> Facts() const {
        static constexpr const char* kinds[] = {
            "frames", "seconds", "real seconds", "a condition", "end of frame"};
        std::vector<RoutineFacts> facts;
        for (const auto& routine : _routines) {
            if (routine->IsStopped || !routine->Steps) continue;
            const Wait& wait = routine->Steps->_handle.promise().Waiting;
            facts.push_back(
                {routine->OwnerName, wait._what ? wait._what : kinds[static_cast<int>(wait._kind)]});
        }
        return facts;
    }

    ~RoutineRunner() override {
        for (const auto& routine : _routines) Drop(*routine);
    }

private:
    static void Drop(RunningRoutine& routine) {
        routine.Steps.reset();
        routine.Function = nullptr;
    }

    bool IsDue(RunningRoutine& routine, std::int64_t frame, bool isEndOfFrame) {
        const Wait& wait = routine.Steps->_handle.promise().Waiting;
        if ((wait._kind == Wait::Kind::EndOfFrame) != isEndOfFrame) return false;
        if (wait._kind != Wait::Kind::EndOfFrame && frame <= routine.LastFrame) return false;
        switch (wait._kind) {
        case Wait::Kind::NextFrame:
        case Wait::Kind::EndOfFrame:
            return static_cast<double>(frame) >= wait._until;
        // A small tolerance, because sums of frame times miss the exact second a little.
        case Wait::Kind::Seconds:
            return Clock().Time >= wait._until - 5e-7;
        case Wait::Kind::RealSeconds:
            return Clock().Real() >= wait._until - 5e-7;
        case Wait::Kind::Until:
            return IsTrue(routine);
        }
        return false;
    }

    static bool IsTrue(RunningRoutine& routine) {
        bool isTrue = false;
        // The condition may end the routine's owner. The routine itself must exist until the condition
        // returns, so it counts as running.
        routine.IsInStep = true;
        const bool isFine = Guarded(
            "routine's condition", [&] { isTrue = routine.Steps->_handle.promise().Waiting._condition(); });
        routine.IsInStep = false;
        if (!isFine || routine.IsStopped) Stop(routine);
        return isTrue && !routine.IsStopped;
    }

    double RestOf(RunningRoutine& routine) {
        const FrameClock& clock = Clock();
        // Only clocks and other threads can make a condition true while no frame runs. So it is enough to ask
        // now and then, and less often after a long wait, such as that for a network.
        const double untilAskedAgain = std::clamp((clock.Real() - routine.LastStep) / 10, 0.1, 1.0);
        const Wait& wait = routine.Steps->_handle.promise().Waiting;
        switch (wait._kind) {
        case Wait::Kind::Seconds:
            return clock.TimeScale > 0 ? (wait._until - clock.Time) / static_cast<double>(clock.TimeScale)
                                       : Forever;
        case Wait::Kind::RealSeconds:
            return wait._until - clock.Real();
        case Wait::Kind::Until:
            return IsTrue(routine) ? 0 : untilAskedAgain;
        default:
            return 0;
        }
    }

    void Advance(RunningRoutine& routine) {
        routine.IsInStep = true;
        const auto handle = routine.Steps->_handle;
        handle.resume();
        routine.LastFrame = Clock().Frame;
        routine.LastStep = Clock().Real();
        if (handle.promise().Thrown) {
            Guarded("routine", [&] { std::rethrow_exception(handle.promise().Thrown); });
        }
        routine.IsInStep = false;
        if (handle.done()) routine.IsStopped = true;
        if (routine.IsStopped) Drop(routine);
    }

    std::vector<std::shared_ptr<RunningRoutine>> _routines;
};

namespace {

// Each owner of a routine tells the runner when it ends. For that, the owner's `Life` needs a shared pointer
// to the runner.
struct RoutineState {
    std::shared_ptr<RoutineRunner> Runner = std::make_shared<RoutineRunner>();
    RoutineState() {
        Frames().Attach(
            Step::Routines,
            "routines",
            [this] { Runner->RunDue(false); },
            [this] { return Runner->RestsFor(); });
        Frames().Attach(
            Step::EndOfFrame, "end-of-frame routines", [this] { Runner->RunDue(true); }, Follows);
    }
};

RoutineRunner& Runner() {
    return *Singleton<RoutineState>().Runner;
}

}  // namespace

void StartRoutines() {
    Runner();
}

RoutineHandle Run(Tracked& owner, std::function<Routine()> function) {
    return Runner().Start(owner, std::move(function));
}
void StopAll(const Tracked& owner) {
    Runner().StopOwned(owner.GetLife().get());
}
std::vector<RoutineFacts> RunningRoutines() {
    return Runner().Facts();
}

void RoutineHandle::Stop() {
    if (const auto running = _running.lock()) RoutineRunner::Stop(*running);
}
bool RoutineHandle::Running() const {
    const auto running = _running.lock();
    return running && !running->IsStopped;
}

Wait Routine::promise_type::await_transform(const RoutineHandle& other) {
    return UntilHolds([other] { return !other.Running(); });
}

Wait NextFrame() {
    Wait wait;
    wait._until = static_cast<double>(Clock().Frame + 1);
    return wait;
}
Wait Seconds(float seconds) {
    Wait wait;
    wait._kind = Wait::Kind::Seconds;
    wait._until = Clock().Time + static_cast<double>(seconds);
    return wait;
}
Wait RealSeconds(float seconds) {
    Wait wait;
    wait._kind = Wait::Kind::RealSeconds;
    wait._until = Clock().Real() + static_cast<double>(seconds);
    return wait;
}
Wait UntilHolds(std::function<bool()> condition) {
    Wait wait;
    wait._kind = Wait::Kind::Until;
    wait._condition = std::move(condition);
    return wait;
}
void WaitInTime::Limit() {
    _what = _limit.What;
    const double end = Clock().Time + static_cast<double>(_limit.Seconds);
    // This `WaitInTime` lies in the routine's own memory, so `this` stays valid as long as the routine waits.
    _condition = [this, end, holds = std::move(_condition)] {
        if (_isInVain || holds()) return true;
        if (Clock().Time < end) return false;
        _isInVain = true;
        Log().Warning(Format("{0} seconds went by without {1}", _limit.Seconds, _limit.What));
        return true;
    };
}
Wait EndOfFrame() {
    Wait wait;
    wait._kind = Wait::Kind::EndOfFrame;
    // The routine goes on at the end of the current frame, or of the next one if that step has begun already.
    const bool isPast = Frames().Current() >= Step::EndOfFrame;
    wait._until = static_cast<double>(Clock().Frame + (isPast ? 1 : 0));
    return wait;
}

}  // namespace engine
