#pragma once

#include "core/storage/AnalyticEvents.h"
#include "core/storage/Backups.h"
#include "core/storage/Failures.h"
#include "core/storage/ProcessingFiles.h"
#include "engine/base/Result.h"
#include "engine/data/Files.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace core {

struct MigrationInfo;

/// Reads and writes logical files, each of which is a ring of backups on the disk. What goes wrong is
/// reported here; callers only decide how to go on. All work on one file runs in the order of the calls.
class IO {
public:
    explicit IO(int saveFilesCount);
    ~IO();  // ends the writes that wait

    /// Hands over the copies, the newest first, until `accept` takes one for a record.
    /// Throws when the folder can't be read.
    engine::Result<void, ReadFailureReason> Read(
        const engine::Path& file, const std::function<bool(std::string_view copy)>& accept);
    engine::Result<void, WriteFailureReason> Write(const engine::Path& file, std::string_view bytes);
    /// `failed` is called on the worker that wrote.
    void WriteAsync(
        const engine::Path& file, std::string bytes, std::function<void(WriteFailureReason)> failed);
    bool IsExists(const engine::Path& file);
    void DeleteFileWithBackups(const engine::Path& file);
    bool TryMigrate(const MigrationInfo& info);

    AnalyticEvents& Analytic() { return _analytic; }

private:
    Backups Find(const engine::Path& file);
    engine::Result<void, ReadFailureReason> ReadNow(
        const engine::Path& file, const std::function<bool(std::string_view)>& accept);
    engine::Result<void, WriteFailureReason> WriteNow(const engine::Path& file, std::string_view bytes);
    engine::Result<void, WriteFault> WriteNext(const engine::Path& file, std::string_view bytes);
    void Delete(const engine::Path& file);

    const int _saveFilesCount;
    AnalyticEvents _analytic;
    std::shared_ptr<ProcessingFiles> _processing = std::make_shared<ProcessingFiles>();
};

}  // namespace core
