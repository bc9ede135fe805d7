#include "engine/base/Ref.h"

#include <utility>

namespace engine {

void Life::Watch(const std::shared_ptr<LifeWatcher>& watcher) {
    if (!_lasts) return;
    for (const auto& known : _watchers) {
        if (!known.owner_before(watcher) && !watcher.owner_before(known)) return;
    }
    _watchers.push_back(watcher);
}

void Life::End() {
    if (!_lasts) return;
    _lasts = false;
    for (const auto& known : std::exchange(_watchers, {})) {
        if (const auto watcher = known.lock()) watcher->OnLifeEnded(*this);
    }
}

}  // namespace engine
