#include "engine/base/Services.h"

#include <stdexcept>

namespace engine {

namespace {
std::atomic<Services*> current = nullptr;
}

Services::Services() : _previous(current.exchange(this)) {}

Services::~Services() {
    Clear();
    current = _previous;
}

Services& Services::Current() {
    if (Services* services = current) return *services;
    throw std::logic_error("there is no App");
}

bool Services::Exist() {
    return current != nullptr;
}

std::size_t Services::NextIndex() {
    static std::atomic<std::size_t> next = 0;
    return next++;
}

void Services::Put(std::size_t index, void* service, void (*remove)(void*)) {
    Slot& slot = _slots.at(index);
    if (slot.Service) {
        remove(service);
        throw std::logic_error("this service is running already");
    }
    slot.Delete = remove;
    slot.Service.store(service, std::memory_order_release);
    _order.push_back(index);
}

void Services::Clear() {
    while (!_order.empty()) {
        Slot& slot = _slots[_order.back()];
        _order.pop_back();  // it may still need one that has ended: that is made once more, and ends next
        // Still answers while its destructor runs.
        slot.Delete(slot.Service);
        slot.Service = nullptr;
    }
}

}  // namespace engine
