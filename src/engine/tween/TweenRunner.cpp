#include "engine/tween/TweenRunner.h"

#include "engine/base/Clock.h"
#include "engine/base/Singletons.h"
#include "engine/data/Types.h"
#include "engine/run/Frame.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace engine {

namespace {

// Each owner of a tween tells the runner when it ends. For that, the owner's `Life` needs a shared pointer to
// the runner.
struct TweenState {
    std::shared_ptr<TweenRunner> Runner = std::make_shared<TweenRunner>();
    TweenState() {
        Frames().Attach(
            Step::Tweens, "tweens", [this] { Runner->Step(); }, [this] { return Runner->RestsFor(); });
    }
};

template <class Which>
void Collect(
    const std::shared_ptr<Motion>& motion, const Which& which, std::vector<std::shared_ptr<Motion>>& found) {
    if (which(*motion)) {
        found.push_back(motion);
    } else {
        for (const auto& part : motion->Parts()) Collect(part, which, found);
    }
}

}  // namespace

TweenRunner& Tweens() {
    return *Singleton<TweenState>().Runner;
}

void StartTweens() {
    Tweens();
}

std::vector<TweenFacts> RunningTweens() {
    return Tweens().Facts();
}

void TweenRunner::Add(
    const std::shared_ptr<Motion>& motion, const Tracked& owner, const std::type_info& ownerType) {
    motion->Owner = owner.GetLife();
    motion->OwnerType = &ownerType;
    motion->LastClock = Clock().Time;
    _motions.push_back(motion);
    if (motion->Owner->Lasts()) {
        motion->Owner->Watch(shared_from_this());
    } else {
        _orphans.push_back(motion);
    }
}

std::shared_ptr<Motion> TweenRunner::FindUnstarted(const TweenHandle& tween) {
    auto motion = Find(tween);
    if (motion && (motion->HasBegun() || motion->Parent)) {
        throw std::logic_error("a tween can't be changed once it runs or is part of a sequence");
    }
    return motion;
}

// ---- Every frame ---------------------------------------------------------------------------------------

double TweenRunner::ClockOf(const Motion& motion) {
    return motion.IsUnscaled ? Clock().UnscaledTime : Clock().Time;
}

bool TweenRunner::StartsLate(const Motion& motion) {
    return motion.Delay > 0 && !motion.HasBegun() && motion.Elapsed >= motion.Delay - Motion::Hair;
}

void TweenRunner::Advance(Motion& motion) {
    const double total = motion.Total();
    const bool isAtEnd = motion.Elapsed >= total - Motion::Hair;
    motion.Seek(isAtEnd ? total : motion.Elapsed, Way::Play);
    if (isAtEnd) motion.Arrive();
}

void TweenRunner::Step() {
    for (const auto& orphan : std::exchange(_orphans, {})) {
        if (const auto motion = orphan.lock()) Kill(*motion, Finish::None);
    }
    _isStepping = true;
    // Tweens that callbacks add wait for the next step. A tween whose delay is over goes to the end of the
    // list. So if two tweens change one value, the one that started later wins.
    const std::size_t count = _motions.size();
    for (std::size_t i = 0; i < count; ++i) {
        const std::shared_ptr<Motion> motion = _motions[i];
        if (!motion || motion->IsPaused) continue;
        const double now = ClockOf(*motion);
        motion->Elapsed += now - std::exchange(motion->LastClock, now);
        if (StartsLate(*motion)) {
            _motions[i] = nullptr;
            _motions.push_back(motion);
        } else {
            Advance(*motion);
        }
    }
    for (std::size_t i = count; i < _motions.size(); ++i) {
        const std::shared_ptr<Motion> motion = _motions[i];
        if (motion && StartsLate(*motion)) Advance(*motion);
    }
    _isStepping = false;
    std::erase_if(_motions, [](const auto& motion) { return !motion || !motion->IsActive(); });
}

double TweenRunner::RestsFor() const {
    if (!_orphans.empty()) return 0;
    double shortest = Forever;
    for (const auto& motion : _motions) {
        const double speed = motion->IsUnscaled ? 1 : static_cast<double>(Clock().TimeScale);
        if (motion->IsPaused || speed <= 0) continue;
        const double passed = ClockOf(*motion) - motion->LastClock;  // the time in which no frame was needed
        shortest = std::min(shortest, (motion->RestsFor() - passed) / speed);
    }
    return shortest;
}

// ---- Ends ----------------------------------------------------------------------------------------------

void TweenRunner::Kill(Motion& motion, Finish how) {
    const auto hold = motion.shared_from_this();
    motion.Kill(how);
    if (!motion.Parent) Remove(motion);
}

void TweenRunner::KillTagged(const void* tag, Finish how) {
    const auto tagged = FindAll([tag](const Motion& motion) { return motion.Tag == tag; });
    for (const auto& motion : tagged) Kill(*motion, how);
}

void TweenRunner::OnLifeEnded(const Life& life) {
    const auto owned = FindAll([&life](const Motion& motion) { return motion.Owner.get() == &life; });
    for (const auto& motion : owned) motion->Abandon();
    for (const auto& motion : owned) Kill(*motion, Finish::None);
}

void TweenRunner::Remove(const Motion& motion) {
    // Searches from the end, because mostly new tweens are removed.
    const auto at = std::find_if(
        _motions.rbegin(), _motions.rend(), [&](const auto& other) { return other.get() == &motion; });
    if (at == _motions.rend()) return;
    if (_isStepping) {
        *at = nullptr;
    } else {
        _motions.erase(std::next(at).base());
    }
}

template <class Which>
std::vector<std::shared_ptr<Motion>> TweenRunner::FindAll(const Which& which) const {
    std::vector<std::shared_ptr<Motion>> found;
    for (const auto& motion : _motions) {
        if (motion) Collect(motion, which, found);
    }
    return found;
}

std::vector<TweenFacts> TweenRunner::Facts() const {
    std::vector<TweenFacts> facts;
    for (const auto& motion : _motions) {
        if (!motion || !motion->IsActive()) continue;
        facts.push_back({Types().NameOf(*motion->OwnerType),
            motion->Elapsed,
            motion->Total(),
            static_cast<int>(motion->Parts().size()),
            motion->IsPaused});
    }
    return facts;
}

}  // namespace engine
