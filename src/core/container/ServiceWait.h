#pragma once

#include "core/container/IContext.h"

#include <functional>
#include <memory>
#include <vector>

namespace core {

/// Waits until a context has services of all the given types. Each change looks at all of them afresh,
/// so one that left with its scene meanwhile doesn't count.
class ServiceWait final : public engine::Tracked, public std::enable_shared_from_this<ServiceWait> {
public:
    ServiceWait(IContext& context,
        std::vector<TypeKey> types,
        Until until,
        const engine::Tracked& owner,
        Waiter waiter,
        std::function<void()> done);

    void Start();
    void Stop() { _done = {}; }
    bool IsOver() const { return !_done || !_owner->Lasts(); }
    bool IsOwnedBy(const engine::Tracked& owner) const { return _owner == owner.GetLife(); }

    const Waiter& Who() const { return _waiter; }
    double Since() const { return _since; }  // by the steady clock
    std::vector<TypeKey> Missing() const;

private:
    void OnTypeBound(TypeKey type);
    void Check();
    bool IsReady(const BoundService& service) const;

    IContext& _context;
    std::vector<TypeKey> _types;
    Until _until;
    std::shared_ptr<engine::Life> _owner;
    Waiter _waiter;
    std::function<void()> _done;
    double _since;
};

}  // namespace core
