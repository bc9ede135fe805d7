#pragma once

#include "core/storage/FileChange.h"

#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>

namespace core {

/// Changes that are done together or not at all.
struct ChangeGroup {
    FileChanges Changes;
    std::vector<std::function<void()>> WhenSafe;  // on whatever thread has done it; not if a change failed
    bool IsWrittenDown = false;  // the disk holds the list: it can be done again after a kill
    bool WasTried = false;
};

/// Does the changes of saved files one group after another, in the order in which they came. The disk thus
/// holds what the game held at some moment, never a later save without an earlier one.
/// A worker does it, or the main thread when it can't wait. Only the main thread adds.
class ChangeQueue : public std::enable_shared_from_this<ChangeQueue> {
public:
    /// `perform` answers false when the group can't be done now. It stays the first, and is tried again with
    /// the next one that comes.
    explicit ChangeQueue(std::function<bool(ChangeGroup&)> perform) : _perform(std::move(perform)) {}

    void Add(ChangeGroup group);
    /// What is about to become of the file, if anything.
    std::optional<FileChange> Pending(const engine::Path& file, bool isRing);
    /// Does all that waits. False when something could not be done. For any thread.
    bool Finish();
    /// What still waits is never done, and `perform` isn't called any more until something is added.
    void GiveUp();

private:
    static bool Replaces(const ChangeGroup& next, const ChangeGroup& last);

    const std::function<bool(ChangeGroup&)> _perform;
    std::mutex _busy;  // held by whoever does the first group
    std::mutex _lock;  // of what follows, never held while something is done
    std::deque<std::unique_ptr<ChangeGroup>> _groups;
    bool _isBegun = false;  // the first of them is being done right now
};

}  // namespace core
