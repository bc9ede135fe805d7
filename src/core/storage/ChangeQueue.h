#pragma once

#include "core/storage/ChangeGroup.h"

#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>

namespace core {

/// Does the changes of saved files one group after another, in the order in which they came. The disk thus
/// holds what the game held at some moment, never a later save without an earlier one.
///
/// Only a full disk breaks that order. Then small groups go first, and one that shares a file with another
/// joins it. What can be had again is refused. It can still be read in this run, but the next one won't know
/// of it.
///
/// A worker does it, or the main thread when it can't wait. Only the main thread adds.
class ChangeQueue : public std::enable_shared_from_this<ChangeQueue> {
public:
    enum class Outcome {
        Done,     // or refused
        NoRoom,   // nothing has happened yet
        Blocked,  // halfway, or about to have its second chance: nothing else may be done before it
    };
    /// What is left undone is tried again with the next group that comes.
    explicit ChangeQueue(std::function<Outcome(ChangeGroup&)> perform) : _perform(std::move(perform)) {}

    void Add(ChangeGroup group);
    /// What is about to become of the file, if anything.
    std::optional<FileChange> Pending(const engine::Path& file, bool isRing);
    /// Does all that waits. False when something could not be done. For any thread.
    bool Finish();
    /// What still waits is never done, and `perform` isn't called any more until something is added.
    void GiveUp();

private:
    using Groups = std::deque<std::unique_ptr<ChangeGroup>>;

    static bool Replaces(const ChangeGroup& next, const ChangeGroup& last);
    ChangeGroup* Begin(bool isDiskFull);  // null: all that is left has found no room
    std::unique_ptr<ChangeGroup> End(Outcome outcome);
    Groups TakeRefused(bool isDiskFull);
    void PutSmallFirst();

    const std::function<Outcome(ChangeGroup&)> _perform;
    std::mutex _busy;  // held by whoever does a group
    std::mutex _lock;  // of what follows, never held while something is done
    Groups _groups;
    ChangeGroup* _begun = nullptr;  // the one that is being done right now
    FileChanges _refused;           // for this run's readers
};

}  // namespace core
