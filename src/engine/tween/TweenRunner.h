#pragma once

#include "engine/tween/Motion.h"

#include <memory>
#include <typeinfo>
#include <vector>

namespace engine {

/// Owns and moves all tweens that aren't part of a sequence.
class TweenRunner final : public LifeWatcher, public std::enable_shared_from_this<TweenRunner> {
public:
    void Add(const std::shared_ptr<Motion>& motion, const Tracked& owner, const std::type_info& ownerType);
    /// Gives up a tween that becomes part of a sequence.
    void Release(const Motion& motion) { Remove(motion); }

    void Kill(Motion& motion, Finish how);
    void KillTagged(const void* tag, Finish how);
    void OnLifeEnded(const Life& life) override;

    void Step();
    double RestsFor() const;
    static double ClockOf(const Motion& motion);
    std::vector<TweenFacts> Facts() const;

    // The running tween or sequence to which a handle refers. None if it has ended.
    static std::shared_ptr<Motion> Find(const TweenHandle& tween) { return tween._motion.lock(); }
    /// The motion of a handle, for changing its settings. Throws if it has started or is part of a sequence.
    static std::shared_ptr<Motion> FindUnstarted(const TweenHandle& tween);
    static Tween HandleOf(const std::shared_ptr<Motion>& motion) { return Tween(motion); }

private:
    static bool StartsLate(const Motion& motion);
    static void Advance(Motion& motion);
    void Remove(const Motion& motion);
    template <class Which>
    std::vector<std::shared_ptr<Motion>> FindAll(const Which& which) const;

    /// All tweens that aren't part of a sequence. One that ends during a step leaves an empty place until the
    /// step is over.
    std::vector<std::shared_ptr<Motion>> _motions;
    std::vector<std::weak_ptr<Motion>> _orphans;  // tweens whose owner was gone before they were made
    bool _isStepping = false;
};

TweenRunner& Tweens();

}  // namespace engine
