#include "core/storage/ChangeQueue.h"

#include "engine/run/Tasks.h"

#include <utility>

namespace core {

/// Whether nobody could tell if the last one is left out: a later save of the same file comes right after it.
bool ChangeQueue::Replaces(const ChangeGroup& next, const ChangeGroup& last) {
    if (next.Changes.size() != 1 || last.Changes.size() != 1 || !last.WhenSafe.empty()) return false;
    const FileChange& later = next.Changes[0];
    const FileChange& earlier = last.Changes[0];
    return later.Writes() && later.What == earlier.What && later.File == earlier.File;
}

void ChangeQueue::Add(ChangeGroup group) {
    {
        const std::lock_guard lock(_lock);
        const std::size_t waiting = _groups.size() - (_isBegun ? 1 : 0);
        if (waiting > 0 && Replaces(group, *_groups.back())) {
            *_groups.back() = std::move(group);
        } else {
            _groups.push_back(std::make_unique<ChangeGroup>(std::move(group)));
        }
    }
    // Also after a replacement: the one before it may have been tried already, without room on the disk.
    engine::Tasks().Queue("saved files").Run([queue = shared_from_this()] { queue->Finish(); });
}

std::optional<FileChange> ChangeQueue::Pending(const engine::Path& file, bool isRing) {
    const std::lock_guard lock(_lock);
    for (auto group = _groups.rbegin(); group != _groups.rend(); ++group) {
        const FileChanges& changes = (*group)->Changes;
        for (auto change = changes.rbegin(); change != changes.rend(); ++change) {
            if (change->Concerns(file, isRing)) return *change;
        }
    }
    return std::nullopt;
}

bool ChangeQueue::Finish() {
    const std::lock_guard busy(_busy);
    while (true) {
        ChangeGroup* first = nullptr;
        {
            const std::lock_guard lock(_lock);
            if (_groups.empty()) return true;
            first = _groups.front().get();
            _isBegun = true;
        }
        const bool isDone = _perform(*first);
        std::unique_ptr<ChangeGroup> done;
        {
            const std::lock_guard lock(_lock);
            _isBegun = false;
            if (!isDone) return false;
            done = std::move(_groups.front());
            _groups.pop_front();
        }
        for (const auto& next : done->WhenSafe) next();
    }
}

void ChangeQueue::GiveUp() {
    const std::lock_guard busy(_busy);
    const std::lock_guard lock(_lock);
    _groups.clear();
    _isBegun = false;
}

}  // namespace core
