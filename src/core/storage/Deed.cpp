#include "core/storage/Deed.h"

#include "core/storage/LocalStorage.h"
#include "engine/run/Posted.h"

#include <utility>

namespace core {

Deed::Deed(LocalStorage& storage) : _storage(storage) {
    _storage.Disk().BeginDeed();
}

Deed::~Deed() {
    _storage.Disk().EndDeed();
}

void Deed::WhenSafe(const engine::Tracked& owner, std::function<void()> next) const {
    _storage.Disk().WhenSafe(
        [next = engine::Guard(owner, std::move(next))] { engine::Post([next]() mutable { next(); }); });
}

}  // namespace core
