#include "core/container/ServiceWait.h"

#include "engine/base/Clock.h"

#include <algorithm>
#include <utility>

namespace core {

ServiceWait::ServiceWait(IContext& context,
    std::vector<TypeKey> types,
    Until until,
    const engine::Tracked& owner,
    Waiter waiter,
    std::function<void()> done)
    : _context(context), _types(std::move(types)), _until(until), _owner(owner.GetLife()),
      _waiter(std::move(waiter)), _done(std::move(done)), _since(engine::Clock().Real()) {}

void ServiceWait::Start() {
    _context.TypeBound.Add(*this, &ServiceWait::OnTypeBound);
    Check();
}

void ServiceWait::OnTypeBound(TypeKey type) {
    if (std::find(_types.begin(), _types.end(), type) != _types.end()) Check();
}

void ServiceWait::Check() {
    if (IsOver()) return;
    const auto self = shared_from_this();  // what is started here may end this wait
    bool isComplete = true;
    for (const TypeKey type : _types) {
        const BoundService service = _context.Find(type);
        if (IsReady(service)) continue;
        isComplete = false;
        if (!service) continue;
        service.Starts->Initialized.Remove(*this, &ServiceWait::Check);  // it may be watched already
        service.Starts->Initialized.Add(*this, &ServiceWait::Check);
    }
    // Looking a lazy service up may have started it, and with it whatever waited here.
    if (!isComplete || IsOver()) return;
    const auto done = std::exchange(_done, {});
    _context.TypeBound.RemoveAll(*this);
    done();
}

bool ServiceWait::IsReady(const BoundService& service) const {
    return service && (_until == Until::Bound || !service.Starts || service.Starts->IsInitialized());
}

std::vector<TypeKey> ServiceWait::Missing() const {
    std::vector<TypeKey> missing;
    std::copy_if(_types.begin(), _types.end(), std::back_inserter(missing), [this](TypeKey type) {
        return !IsReady(_context.Find(type));
    });
    return missing;
}

}  // namespace core
