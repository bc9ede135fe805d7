#pragma once

#include "core/storage/AnalyticEvents.h"
#include "core/storage/Backups.h"
#include "core/storage/ChangeQueue.h"
#include "core/storage/Failures.h"
#include "engine/base/Result.h"
#include "engine/data/Files.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace core {

struct MigrationInfo;

/// Reads and changes saved files: rings of copies, and single files of other forms. What goes wrong is
/// reported here; callers only decide how to go on. Main thread; the changes themselves are done on a worker.
class IO {
public:
    /// Ends what an earlier run was killed in.
    explicit IO(int saveFilesCount);
    ~IO();  // ends what waits

    /// Hands over the copies, the newest first, until `accept` takes one for a record.
    /// Throws when the folder can't be read.
    engine::Result<void, ReadFailureReason> Read(
        const engine::Path& file, const std::function<bool(std::string_view copy)>& accept);
    /// A single file, without older copies.
    engine::Result<std::string> ReadPlain(const engine::Path& file);
    bool HasPlain(const engine::Path& file);
    bool IsExists(const engine::Path& file);  // a ring
    bool TryMigrate(const MigrationInfo& info);

    /// Done soon, after all earlier ones; within a deed, together with it. What is read already has it.
    void Change(FileChange change);
    void BeginDeed() { ++_deeds; }  // one within another is part of it
    void EndDeed();
    bool IsInDeed() const { return _deeds > 0; }
    /// Within a deed. Called on a worker.
    void WhenSafe(std::function<void()> next) { _deed.WhenSafe.push_back(std::move(next)); }
    /// Does now all that waits, but for a deed that hasn't ended. False when some of it could not be done.
    bool Finish() { return _queue->Finish(); }
    /// What still waits is never done, not by the next start either.
    void GiveUp();

    AnalyticEvents& Analytic() { return _analytic; }

private:
    std::optional<FileChange> Pending(const engine::Path& file, bool isRing);
    engine::Result<void, ReadFailureReason> ReadCopies(
        const engine::Path& file, const std::function<bool(std::string_view)>& accept);
    void EndDeedOfEarlierRun();
    void Add(ChangeGroup group);

    // On a worker, or on the main thread while it waits.
    Backups Find(const engine::Path& file);
    ChangeQueue::Outcome PerformOrRefuse(ChangeGroup& group);
    ChangeQueue::Outcome Perform(ChangeGroup& group);
    ChangeQueue::Outcome DoAll(ChangeGroup& group);
    bool FindRoom(const ChangeGroup& group);
    bool RemoveOlderCopies(const ChangeGroup& group, std::uint64_t missing);
    engine::Result<void, WriteFault> WriteDown(const FileChanges& deed);
    engine::Result<void, WriteFault> Do(const FileChange& change, bool isAgain);
    engine::Result<void, WriteFault> AddCopy(const engine::Path& file, std::string_view bytes, bool isAgain);
    void RemoveCopies(const engine::Path& file);
    void Delete(const engine::Path& file);

    const int _saveFilesCount;
    const engine::Path _deedFile;  // the list of changes that are being done
    AnalyticEvents _analytic;
    int _deeds = 0;
    ChangeGroup _deed;  // the one that is open
    std::shared_ptr<ChangeQueue> _queue;
};

}  // namespace core
