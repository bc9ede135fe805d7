#include "core/storage/IO.h"

#include "core/data/Outside.h"
#include "core/storage/LocalStorage.h"

#include <algorithm>
#include <chrono>

namespace core {

namespace {

using engine::Path;

/// The present, or right after the newest copy if the device's clock has been set back since.
engine::Date TimeOfNext(const Backups& ring) {
    const auto sinceUnix = std::chrono::system_clock::now().time_since_epoch();
    const std::int64_t ticks = std::chrono::duration_cast<std::chrono::nanoseconds>(sinceUnix).count() / 100;
    const engine::Date now(engine::Date::UnixTicks + ticks, engine::DateKind::Utc);
    if (ring.Files.empty()) return now;
    const auto newest = engine::Files().Modified(ring.Files.back());
    return newest ? std::max(now, *newest + engine::Duration::Seconds(0.001)) : now;
}

engine::Result<std::string, ReadFault> ReadCopy(const Path& copy) {
    auto bytes = engine::Files().Read(copy);
    if (!bytes) return ReadFault{ReadFailureReason::Undefined, bytes.Fault()};
    if (bytes->empty()) return ReadFault{ReadFailureReason::FileIsEmpty, {}};
    return std::move(*bytes);
}

}  // namespace

IO::IO(int saveFilesCount) : _saveFilesCount(saveFilesCount) {
    TheOutside();  // must stand before a worker asks for it
}

IO::~IO() {
    _processing->Finish();
}

Backups IO::Find(const Path& file) {
    Backups ring = Backups::Find(file, _saveFilesCount);
    if (!ring.Misnamed.empty()) _analytic.SendIncorrectBackupNamingError(ring.Misnamed);
    for (const Path& old : ring.Surplus) Delete(old);
    for (const Path& part : ring.Unfinished) Delete(part);
    return ring;
}

engine::Result<void, ReadFailureReason> IO::Read(
    const Path& file, const std::function<bool(std::string_view)>& accept) {
    engine::Result<void, ReadFailureReason> result;
    _processing->Run(file, [&] { result = ReadNow(file, accept); });
    return result;
}

engine::Result<void, ReadFailureReason> IO::ReadNow(
    const Path& file, const std::function<bool(std::string_view)>& accept) {
    const Backups ring = Find(file);
    if (ring.Files.empty()) return ReadFailureReason::FileNotFound;

    ReadFault newest{ReadFailureReason::None, {}};
    for (auto copy = ring.Files.rbegin(); copy != ring.Files.rend(); ++copy) {
        const bool isNewest = copy == ring.Files.rbegin();
        const auto bytes = ReadCopy(*copy);
        if (bytes && accept(*bytes)) {
            if (!isNewest) _analytic.SendBackupSuccessfullyRestored(file, newest);
            return {};
        }
        const ReadFault fault = bytes ? ReadFault{ReadFailureReason::None, {}} : bytes.Fault();
        if (!isNewest) {
            _analytic.SendBackupRestoreFailure(file, fault);
        } else {
            newest = fault;
            if (bytes) _analytic.SendDeserializationFailure(file);
            if (!bytes) _analytic.SendReadFailure(file, fault, ring.Files.size());
        }
    }
    _analytic.SendAllBackupsRestoreFailure(file);
    return newest.Why;
}

engine::Result<void, WriteFailureReason> IO::Write(const Path& file, std::string_view bytes) {
    engine::Result<void, WriteFailureReason> result;
    _processing->Run(file, [&] { result = WriteNow(file, bytes); });
    return result;
}

void IO::WriteAsync(const Path& file, std::string bytes, std::function<void(WriteFailureReason)> failed) {
    _processing->RunLater(file, [this, file, bytes = std::move(bytes), failed = std::move(failed)] {
        const auto result = WriteNow(file, bytes);
        if (!result) failed(result.Fault());
    });
}

engine::Result<void, WriteFailureReason> IO::WriteNow(const Path& file, std::string_view bytes) {
    const auto result = WriteNext(file, bytes);
    if (result) return {};
    _analytic.SendWriteFailure(file, result.Fault(), bytes.size());
    return result.Fault().Why;
}

engine::Result<void, WriteFault> IO::WriteNext(const Path& file, std::string_view bytes) try {
    if (bytes.empty()) return WriteFault{WriteFailureReason::DataIsEmpty, {}};
    const Backups ring = Find(file);
    const auto written = engine::Files().Write(ring.Next, bytes, TimeOfNext(ring));
    if (!written) {
        const bool hasRoom = TheOutside().FreeDiskBytes() >= static_cast<std::int64_t>(bytes.size());
        return WriteFault{
            hasRoom ? WriteFailureReason::Undefined : WriteFailureReason::OutOfDiskSpace, written.Fault()};
    }
    if (ring.Files.size() == static_cast<std::size_t>(_saveFilesCount)) Delete(ring.Files.front());
    return {};
} catch (const std::filesystem::filesystem_error& error) {  // the folder can't be listed
    return WriteFault{WriteFailureReason::Undefined, error.what()};
}

bool IO::IsExists(const Path& file) {
    bool exists = false;
    _processing->Run(file, [&] { exists = !Find(file).Files.empty(); });
    return exists;
}

void IO::DeleteFileWithBackups(const Path& file) {
    _processing->Run(file, [&] {
        const Backups ring = Find(file);
        for (const Path& copy : ring.Files) Delete(copy);  // the newest last, so that no older one comes back
        for (const Path& copy : ring.Misnamed) Delete(copy);
    });
}

void IO::Delete(const Path& file) {
    const auto removed = engine::Files().Remove(file);
    if (!removed) _analytic.SendDeleteFailure(file, removed.Fault());
}

bool IO::TryMigrate(const MigrationInfo& info) {
    const auto fail = [&](MigrationFailureReason reason, const std::string& text = {}) {
        _analytic.SendMigrationFailure(info, reason, text);
        return false;
    };
    if (!info.IsValid()) return fail(MigrationFailureReason::InvalidMigrationInfo);

    const Path file = info.TargetDirectory / info.TargetFileName;
    bool isDone = false;
    _processing->Run(file, [&] {
        if (!Find(file).Files.empty()) {
            fail(MigrationFailureReason::DataAlreadyExistsOnDisk);
            return;
        }
        const std::vector<Path>& old = info.FullPathsFromEarlyToLate;
        const std::size_t surplus =
            old.size() - std::min(old.size(), static_cast<std::size_t>(_saveFilesCount));
        // The newest first: if a later one can't be moved, it's only a backup that is missing.
        for (std::size_t i = old.size(); i-- > surplus;) {
            const auto moved =
                engine::Files().Move(old[i], Backups::PathOf(file, static_cast<int>(i - surplus)));
            if (!moved) {
                fail(MigrationFailureReason::Undefined, moved.Fault());
                return;
            }
        }
        for (std::size_t i = 0; i < surplus; ++i) Delete(old[i]);
        isDone = true;
    });
    return isDone;
}

}  // namespace core
