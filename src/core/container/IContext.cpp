#include "core/container/IContext.h"

#include "core/container/ServiceWait.h"

#include <utility>

namespace core {

void ContextCallback::Stop() {
    if (const auto wait = _wait.lock()) wait->Stop();
}

IContext::~IContext() = default;

ContextCallback IContext::WaitFor(std::vector<TypeKey> types,
    Until until,
    const engine::Tracked& owner,
    Waiter waiter,
    std::function<void()> done) {
    std::erase_if(_waits, [](const auto& wait) { return wait->IsOver(); });
    const auto wait = std::make_shared<ServiceWait>(
        *this, std::move(types), until, owner, std::move(waiter), std::move(done));
    _waits.push_back(wait);
    wait->Start();
    if (!wait->IsOver()) OnWaiting(*wait);
    return ContextCallback(wait);
}

void IContext::StopWaits(const engine::Tracked& owner) {
    for (const auto& wait : Waits()) {
        if (wait->IsOwnedBy(owner)) wait->Stop();
    }
}

std::vector<std::shared_ptr<ServiceWait>> IContext::Waits() const {
    auto waits = _waits;
    std::erase_if(waits, [](const auto& wait) { return wait->IsOver(); });
    return waits;
}

}  // namespace core
