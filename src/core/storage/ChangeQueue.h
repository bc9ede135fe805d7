#pragma once

#include "core/storage/ChangeGroup.h"

#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>

namespace core {

/// Writes changes of saved files to the disk, one group after another, in the order in which they were added.
/// So the disk never has a later change without the earlier ones.
///
/// Only if the disk is full, small groups go first. Groups that share a file are joined then. Files that can
/// be downloaded again are dropped: they can be read until the game ends, but not after its next start.
///
/// Mostly another thread does this, or the main thread if it must wait for the result. Groups may be added
/// only on the main thread.
class ChangeQueue : public std::enable_shared_from_this<ChangeQueue> {
public:
    enum class Outcome {
        Done,     // the group's changes are done, or refused for good
        NoRoom,   // not enough space; smaller groups may be done first
        Blocked,  // only partly done, or to be tried once more; the next groups must wait for it
    };
    /// `perform` does the changes of a group. A group that it couldn't do is tried again when another group
    /// is added.
    explicit ChangeQueue(std::function<Outcome(ChangeGroup&)> perform) : _perform(std::move(perform)) {}

    void Add(ChangeGroup group);
    /// The waiting change of this file, or none.
    std::optional<FileChange> Pending(const engine::Path& file, bool isRing);
    /// Does all waiting changes. Returns false if some couldn't be done. For any thread.
    bool Finish();
    /// Drops all waiting changes.
    void GiveUp();

private:
    using Groups = std::deque<std::unique_ptr<ChangeGroup>>;

    static bool Replaces(const ChangeGroup& next, const ChangeGroup& last);
    ChangeGroup* Begin(bool isDiskFull);  // the next group to write; none if the disk has too little space
    std::unique_ptr<ChangeGroup> End(Outcome outcome);
    Groups TakeRefused(bool isDiskFull);
    void PutSmallFirst();

    const std::function<Outcome(ChangeGroup&)> _perform;
    std::mutex _busy;  // locked while a group is done
    std::mutex _lock;  // protects the members below; never locked while a group is done
    Groups _groups;
    ChangeGroup* _begun = nullptr;  // the group that is being done
    // Dropped changes, which can be read until the game ends. None of the waiting changes of the same files
    // is later.
    FileChanges _refused;
};

}  // namespace core
