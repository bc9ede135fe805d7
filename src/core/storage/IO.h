#pragma once

#include "core/storage/AnalyticEvents.h"
#include "core/storage/Backups.h"
#include "core/storage/ChangeQueue.h"
#include "core/storage/Failures.h"
#include "engine/base/Result.h"
#include "engine/data/Files.h"

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <string_view>

namespace core {

struct MigrationInfo;

/// Reads and changes saved files: records with a ring of copies, and single files. Reports all faults itself.
/// Main thread only; the changes are done on another one.
class IO {
public:
    /// Finishes the deed that was incomplete when the game was last killed, if there is one. Calls
    /// `outOfDiskSpace` in a later frame if the player's data must wait for space.
    IO(int saveFilesCount, std::function<void()> outOfDiskSpace);
    ~IO();  // does all waiting changes

    /// Passes the copies of a record to `accept`, the newest first, until it returns true. Returns whether
    /// that was the newest copy.
    engine::Result<bool, ReadFailureReason> Read(
        const engine::Path& file, const std::function<bool(std::string_view copy)>& accept);
    /// Whether a copy that was read before is still what `Read` would pass first. `time` is the copy's own.
    bool IsNewest(const engine::Path& file, const engine::Path& copy, engine::Date time);
    /// Reads a single file, which has no copies.
    engine::Result<std::string> ReadPlain(const engine::Path& file);
    bool HasPlain(const engine::Path& file);
    bool IsExists(const engine::Path& file);  // whether a record has a copy, or may have one
    bool TryMigrate(const MigrationInfo& info);

    /// Changes a saved file soon, after all earlier changes, or together with the open deed. Reading the file
    /// returns its new content at once.
    void Change(FileChange change);
    void BeginDeed() { ++_deeds; }  // a deed inside another one belongs to it
    void EndDeed();
    bool IsInDeed() const { return _deeds > 0; }
    /// Calls `next`, on any thread, when the open deed is on the disk.
    void WhenSafe(std::function<void()> next) { _deed.WhenSafe.push_back(std::move(next)); }
    /// Does all waiting changes now, except those of an open deed. Returns false if some couldn't be done.
    bool Finish() { return _queue->Finish(); }
    /// Drops all waiting changes. The next start won't do them either.
    void GiveUp();

    AnalyticEvents& Analytic() { return _analytic; }
    int SaveFilesCount() const { return _saveFilesCount; }  // the most copies that a record has

private:
    std::optional<FileChange> Pending(const engine::Path& file, bool isRing);
    engine::Result<bool, ReadFailureReason> ReadCopies(
        const engine::Path& file, const std::function<bool(std::string_view)>& accept);
    void EndDeedOfEarlierRun();
    void Add(ChangeGroup group);

    // Functions that run on another thread, or on the main thread while it waits.
    Backups Find(const engine::Path& file);
    ChangeQueue::Outcome PerformOrRefuse(ChangeGroup& group);
    ChangeQueue::Outcome Perform(ChangeGroup& group);
    ChangeQueue::Outcome DoAll(ChangeGroup& group);
    ChangeQueue::Outcome WaitForRoom(ChangeGroup& group);
    bool FindRoom(const ChangeGroup& group);
    bool RemoveOlderCopies(const ChangeGroup& group, std::uint64_t missing);
    engine::Result<void, WriteFault> WriteDown(ChangeGroup& deed, bool isAgain);
    engine::Result<void, WriteFault> Do(const FileChange& change, bool isAgain);
    engine::Result<void, WriteFault> AddCopy(const engine::Path& file, std::string_view bytes, bool isAgain);
    void RemoveCopies(const engine::Path& file);
    void Delete(const engine::Path& file);

    const int _saveFilesCount;
    const engine::Path _deedFile;  // holds the list of changes while a deed is done
    const std::function<void()> _outOfDiskSpace;
    AnalyticEvents _analytic;
    // Folders that couldn't be read, and single records if their folder could be read before. The files may
    // still be there, so they aren't written before the next start.
    std::set<engine::Path> _hidden;
    std::set<engine::Path> _readable;  // folders that could be read once
    int _deeds = 0;
    ChangeGroup _deed;  // the open deed
    std::shared_ptr<ChangeQueue> _queue;
};

}  // namespace core
