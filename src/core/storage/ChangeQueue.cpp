#include "core/storage/ChangeQueue.h"

#include "engine/run/Tasks.h"

#include <algorithm>
#include <utility>

namespace core {

namespace {

std::optional<FileChange> Newest(const FileChanges& changes, const engine::Path& file, bool isRing) {
    const auto isIt = [&](const FileChange& change) { return change.Concerns(file, isRing); };
    const auto found = std::find_if(changes.rbegin(), changes.rend(), isIt);
    return found == changes.rend() ? std::nullopt : std::optional(*found);
}

void DropReplaced(FileChanges& changes, const FileChanges& later) {
    std::erase_if(
        changes, [&](const FileChange& old) { return Newest(later, old.File, old.IsOfRing()).has_value(); });
}

}  // namespace

/// Whether the last group of changes can be left out, because the next group writes the same file again.
bool ChangeQueue::Replaces(const ChangeGroup& next, const ChangeGroup& last) {
    if (next.Changes.size() != 1 || last.Changes.size() != 1 || !last.WhenSafe.empty()) return false;
    const FileChange& later = next.Changes[0];
    const FileChange& earlier = last.Changes[0];
    return later.Writes() && later.What == earlier.What && later.File == earlier.File;
}

void ChangeQueue::Add(ChangeGroup group) {
    {
        const std::lock_guard lock(_lock);
        DropReplaced(_refused, group.Changes);
        if (!_groups.empty() && _groups.back().get() != _begun && Replaces(group, *_groups.back())) {
            *_groups.back() = std::move(group);
        } else {
            _groups.push_back(std::make_unique<ChangeGroup>(std::move(group)));
        }
    }
    // The queue must run even if the new group has replaced a waiting one: that one may have failed already,
    // because the disk was full.
    engine::Tasks().Queue("saved files").Run([queue = shared_from_this()] { queue->Finish(); });
}

std::optional<FileChange> ChangeQueue::Pending(const engine::Path& file, bool isRing) {
    const std::lock_guard lock(_lock);
    if (auto change = Newest(_refused, file, isRing)) return change;
    for (auto group = _groups.rbegin(); group != _groups.rend(); ++group) {
        if (auto change = Newest((*group)->Changes, file, isRing)) return change;
    }
    return std::nullopt;
}

bool ChangeQueue::Finish() {
    const std::lock_guard busy(_busy);
    {
        const std::lock_guard lock(_lock);
        for (const auto& group : _groups) group->HasFoundNoRoom = false;
    }
    bool isDiskFull = false;
    while (ChangeGroup* group = Begin(isDiskFull)) {
        const Outcome outcome = _perform(*group);
        if (outcome == Outcome::NoRoom && !group->CanBeHadAgain()) isDiskFull = true;
        if (const auto done = End(outcome)) {
            for (const auto& next : done->WhenSafe) next();
        }
        if (outcome == Outcome::Blocked) return false;
    }
    const std::lock_guard lock(_lock);
    return _groups.empty();
}

ChangeGroup* ChangeQueue::Begin(bool isDiskFull) {
    Groups refused;
    {
        const std::lock_guard lock(_lock);
        refused = TakeRefused(isDiskFull);
        if (isDiskFull) PutSmallFirst();
        const auto next = std::ranges::find(_groups, false, &ChangeGroup::HasFoundNoRoom);
        _begun = next == _groups.end() ? nullptr : next->get();
    }
    for (const auto& group : refused) group->Refuse(WriteFailureReason::OutOfDiskSpace);
    return _begun;
}

std::unique_ptr<ChangeGroup> ChangeQueue::End(Outcome outcome) {
    const std::lock_guard lock(_lock);
    const auto begun =
        std::ranges::find(_groups, std::exchange(_begun, nullptr), &std::unique_ptr<ChangeGroup>::get);
    if (outcome == Outcome::NoRoom) {
        (*begun)->HasFoundNoRoom = true;
        return nullptr;
    }
    auto group = std::move(*begun);
    _groups.erase(begun);
    if (outcome == Outcome::Done) return group;
    _groups.push_front(std::move(group));
    return nullptr;
}

/// Removes downloads for which there isn't enough space, because the player's own data need it more.
ChangeQueue::Groups ChangeQueue::TakeRefused(bool isDiskFull) {
    Groups refused;
    FileChanges newest;
    for (auto& group : _groups) {
        DropReplaced(newest, group->Changes);
        if (!group->CanBeHadAgain() || !(isDiskFull || group->HasFoundNoRoom)) continue;
        std::ranges::copy_if(group->Changes, std::back_inserter(newest), &FileChange::CanBeHadAgain);
        refused.push_back(std::move(group));
    }
    std::ranges::move(newest, std::back_inserter(_refused));
    std::erase(_groups, nullptr);
    return refused;
}

void ChangeQueue::PutSmallFirst() {
    Groups apart;  // groups that share no files, so their order doesn't matter
    for (auto& group : _groups) {
        for (auto& earlier : apart) {
            if (!earlier->SharesFilesWith(*group)) continue;
            earlier->Join(std::move(*group));
            group = std::move(earlier);
        }
        std::erase(apart, nullptr);
        apart.push_back(std::move(group));
    }
    std::ranges::stable_sort(apart, {}, &ChangeGroup::Room);
    _groups = std::move(apart);
}

void ChangeQueue::GiveUp() {
    const std::lock_guard busy(_busy);
    const std::lock_guard lock(_lock);
    _groups.clear();
    _refused.clear();
}

}  // namespace core
