#include "core/storage/IO.h"

#include "core/data/ApplicationUtils.h"
#include "core/data/Outside.h"
#include "core/storage/OldData.h"
#include "engine/run/Posted.h"

#include <algorithm>
#include <chrono>
#include <thread>
#include <utility>

namespace core {

namespace {

using engine::Path;
using Outcome = ChangeQueue::Outcome;

/// The time for the next copy: now, or just after the newest copy if the device's clock was set back.
engine::Date TimeOfNext(const Backups& ring) {
    const auto sinceUnix = std::chrono::system_clock::now().time_since_epoch();
    const std::int64_t ticks = std::chrono::duration_cast<std::chrono::nanoseconds>(sinceUnix).count() / 100;
    const engine::Date now(engine::Date::UnixTicks + ticks, engine::DateKind::Utc);
    if (ring.Files.empty()) return now;
    const auto newest = engine::Files().Modified(ring.Files.back());
    return newest ? std::max(now, *newest + engine::Duration::Seconds(0.001)) : now;
}

/// Throws if the folder can't be listed, even a moment later. Then nothing more is saved there.
Backups FindCopies(const Path& file, int saveFilesCount) try {
    return Backups::Find(file, saveFilesCount);
} catch (const std::filesystem::filesystem_error& error) {
    // Rights don't come back in a moment, and each start looks for some fifty records.
    const bool mayPass = error.code() != std::errc::permission_denied;
    if (mayPass) std::this_thread::sleep_for(std::chrono::milliseconds(20));
    return Backups::Find(file, saveFilesCount);
}

engine::Result<std::string, ReadFault> ReadCopy(const Path& copy) {
    auto bytes = engine::Files().Read(copy);
    if (!bytes) return ReadFault{ReadFailureReason::Undefined, bytes.Fault()};
    if (bytes->empty()) return ReadFault{ReadFailureReason::FileIsEmpty, {}};
    return std::move(*bytes);
}

WriteFault FaultOf(const engine::Result<void>& failed) {
    if (engine::FileStore::IsWantOfRoom(failed.Fault())) return {WriteFailureReason::OutOfDiskSpace, {}};
    return {WriteFailureReason::Undefined, failed.Fault()};
}

engine::Result<void, WriteFault> WriteFile(
    const Path& file, std::string_view bytes, std::optional<engine::Date> modified) {
    const auto written = engine::Files().Write(file, bytes, modified);
    if (written) return {};
    return FaultOf(written);
}

/// Whether files can be made and deleted in the folder of this change.
engine::Result<void, WriteFault> TryOut(const FileChange& change) {
    std::error_code ignored;  // a folder that can't be read must not cost the player the other changes
    if (!change.Writes() && !std::filesystem::is_directory(change.File.parent_path(), ignored)) return {};
    const Path trial = engine::Files().Unfinished(change.File);
    const auto made = engine::Files().Append(trial, {});
    if (!made && engine::FileStore::IsWantOfRoom(made.Fault())) return {};  // the reserve may have some
    const auto removed = engine::Files().Remove(trial);
    if (made && removed) return {};
    return FaultOf(made ? removed : made);
}

}  // namespace

IO::IO(int saveFilesCount, std::function<void()> outOfDiskSpace)
    : _saveFilesCount(saveFilesCount), _deedFile(ApplicationUtils::SaveDirectory() / "deed"),
      _outOfDiskSpace(std::move(outOfDiskSpace)),
      _queue(std::make_shared<ChangeQueue>([this](ChangeGroup& group) { return PerformOrRefuse(group); })) {
    TheOutside();  // made on the main thread, before other threads use it
    EndDeedOfEarlierRun();
}

IO::~IO() {
    Finish();
    // Another thread may still run the queue, so its waiting changes are dropped. If the list of a deed is on
    // the disk, the next start finishes the deed.
    _queue->GiveUp();
}

void IO::EndDeedOfEarlierRun() {
    const auto list = engine::Files().Read(_deedFile);
    if (!list) return;  // the usual case: there is no unfinished deed
    if (auto changes = ReadChanges(*list)) {
        _queue->Add({.Changes = std::move(*changes), .IsWrittenDown = true, .IsOfEarlierRun = true});
        Finish();
    } else {
        _analytic.SendDeserializationFailure(_deedFile);
        Delete(_deedFile);
    }
}

// ---- Reading

Backups IO::Find(const Path& file) {
    Backups ring = FindCopies(file, _saveFilesCount);
    if (!ring.Misnamed.empty()) _analytic.SendIncorrectBackupNamingError(ring.Misnamed);
    for (const Path& old : ring.Surplus) Delete(old);
    return ring;
}

std::optional<FileChange> IO::Pending(const Path& file, bool isRing) {
    for (auto change = _deed.Changes.rbegin(); change != _deed.Changes.rend(); ++change) {
        if (change->Concerns(file, isRing)) return *change;
    }
    return _queue->Pending(file, isRing);
}

engine::Result<bool, ReadFailureReason> IO::Read(
    const Path& file, const std::function<bool(std::string_view)>& accept) {
    if (const auto pending = Pending(file, true)) {
        if (!pending->Writes()) return ReadFailureReason::FileNotFound;
        if (accept(pending->Bytes)) return true;
        Finish();
    }
    return ReadCopies(file, accept);
}

engine::Result<bool, ReadFailureReason> IO::ReadCopies(
    const Path& file, const std::function<bool(std::string_view)>& accept) try {
    const Backups ring = Find(file);
    _readable.insert(file.parent_path());
    if (ring.Files.empty()) return ReadFailureReason::FileNotFound;

    ReadFault newest{ReadFailureReason::None, {}};
    for (auto copy = ring.Files.rbegin(); copy != ring.Files.rend(); ++copy) {
        const bool isNewest = copy == ring.Files.rbegin();
        const auto bytes = ReadCopy(*copy);
        if (bytes && accept(*bytes)) {
            if (!isNewest) _analytic.SendBackupSuccessfullyRestored(file, newest);
            return isNewest;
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
} catch (const std::filesystem::filesystem_error& error) {  // thrown if the folder can't be listed
    const Path folder = file.parent_path();
    _hidden.insert(_readable.contains(folder) ? file : folder);
    _analytic.SendReadFailure(file, {ReadFailureReason::Undefined, error.what()}, 0);
    return ReadFailureReason::Undefined;
}

bool IO::IsNewest(const Path& file, const Path& copy, engine::Date time) try {
    if (Pending(file, true)) return false;
    const Backups ring = Find(file);
    _readable.insert(file.parent_path());
    return !ring.Files.empty() && ring.Files.back() == copy &&
           engine::Files().Modified(copy).ValueOr({}) == time;
} catch (const std::filesystem::filesystem_error&) {  // thrown if the folder can't be listed
    return false;
}

engine::Result<std::string> IO::ReadPlain(const Path& file) {
    if (auto pending = Pending(file, false)) {
        if (!pending->Writes()) return engine::Fail(file.string() + ": removed");
        return std::move(pending->Bytes);
    }
    return engine::Files().Read(file);
}

bool IO::HasPlain(const Path& file) {
    const auto pending = Pending(file, false);
    return pending ? pending->Writes() : engine::Files().Exists(file);
}

bool IO::IsExists(const Path& file) try {
    if (const auto pending = Pending(file, true)) return pending->Writes();
    return !Find(file).Files.empty();
} catch (const std::filesystem::filesystem_error&) {
    return true;  // nobody knows, so nothing older may take its place
}

// ---- Changing

void IO::Change(FileChange change) {
    if (IsInDeed()) {
        _deed.Add(std::move(change));
    } else {
        ChangeGroup alone;
        alone.Changes.push_back(std::move(change));
        Add(std::move(alone));
    }
}

void IO::EndDeed() {
    if (--_deeds > 0) return;
    ChangeGroup deed = std::exchange(_deed, {});
    if (!deed.Changes.empty() || !deed.WhenSafe.empty()) Add(std::move(deed));
}

void IO::Add(ChangeGroup group) {
    std::erase_if(group.Changes, [&](const FileChange& change) {
        const bool isHidden =
            change.Writes() && (_hidden.contains(change.File) || _hidden.contains(change.File.parent_path()));
        const bool isEmpty = change.What == FileChange::Kind::AddCopy && change.Bytes.empty();
        if (!isHidden && !isEmpty) return false;
        const auto why = isHidden ? WriteFailureReason::Undefined : WriteFailureReason::DataIsEmpty;
        _analytic.SendWriteFailure(change.File, {why, {}}, change.Bytes.size());
        group.TellFailure(change, why);
        return true;
    });
    _queue->Add(std::move(group));
}

void IO::GiveUp() {
    _queue->GiveUp();
    Delete(_deedFile);
}

/// If a group of changes throws an exception, the group is refused. Otherwise it would throw again with every
/// later change.
Outcome IO::PerformOrRefuse(ChangeGroup& group) try {
    const Outcome outcome = Perform(group);
    engine::Files().RefillReserve();
    return outcome;
} catch (const std::exception& error) {
    _analytic.SendUnexpectedTaskException(error.what());
    if (group.IsWrittenDown) Delete(_deedFile);
    group.Refuse(WriteFailureReason::Undefined);
    return Outcome::Done;
}

/// A deed, which is several changes in one, first writes a list of them to the disk. From then on the next
/// start can finish the deed if the game is killed. If the list can't be written at the second attempt
/// either, the deed is done at once without it.
Outcome IO::Perform(ChangeGroup& group) {
    if (!group.IsWrittenDown && !FindRoom(group)) return WaitForRoom(group);
    if (!group.IsWrittenDown && group.Changes.size() > 1) {
        auto written = WriteDown(group, false);
        const auto hasNoRoom = [&] {
            return !written && written.Fault().Why == WriteFailureReason::OutOfDiskSpace;
        };
        if (!written && !hasNoRoom()) written = WriteDown(group, true);
        if (hasNoRoom()) return WaitForRoom(group);
        group.IsWrittenDown = written.Ok();
    }
    const Outcome outcome = DoAll(group);
    if (!group.IsWrittenDown || outcome == Outcome::Blocked) return outcome;
    // `_deedFile` lists the changes of this deed. The next start does them again if it finds this file. So it
    // is deleted last, when all deleted files are surely gone from the disk, and this deletion must be on the
    // disk, too: after a power failure, an old list would undo later changes.
    for (const FileChange& change : group.Changes) {
        if (!change.Writes()) engine::Files().SyncFolder(change.File.parent_path());
    }
    Delete(_deedFile);
    engine::Files().SyncFolder(_deedFile.parent_path());
    return outcome;
}

Outcome IO::DoAll(ChangeGroup& group) {
    Outcome outcome = Outcome::Done;
    std::size_t number = 0;
    for (const FileChange& change : group.Changes) {
        const bool isAgain = ++number <= group.Tried;
        const bool mayBeThere = isAgain || group.IsOfEarlierRun;
        auto done = Do(change, mayBeThere);
        const auto hasNoRoom = [&] {
            return !done && done.Fault().Why == WriteFailureReason::OutOfDiskSpace;
        };
        const bool isPlayers = !group.CanBeHadAgain();
        if (hasNoRoom() && isPlayers && RemoveOlderCopies(group, RoomFor(change.Bytes.size())))
            done = Do(change, mayBeThere);
        // A change that would be given up now is tried again at once, since the fault may be gone.
        if (!done && !hasNoRoom() && (isAgain || !group.IsWrittenDown)) done = Do(change, true);
        if (!done) _analytic.SendWriteFailure(change.File, done.Fault(), change.Bytes.size());
        if (hasNoRoom()) return WaitForRoom(group);
        group.Tried = std::max(group.Tried, number);
        if (done) continue;
        // The list of this deed could be written to the disk, so the failed change may work next time. If it
        // fails again, later changes must not wait for ever, and the deed goes on without this change. But if
        // not even the list can be written again, the deed stays for the next start.
        if (group.IsWrittenDown &&
            (!isAgain || !WriteFile(_deedFile, WriteChanges(group.Changes), std::nullopt))) {
            outcome = Outcome::Blocked;
        } else {
            group.TellFailure(change, done.Fault().Why);
        }
    }
    return outcome;
}

/// The outcome of a group for which the disk has too little space. If it has the player's data, the game
/// hears of it, but only once: the group may be tried many times.
Outcome IO::WaitForRoom(ChangeGroup& group) {
    if (group.CanBeHadAgain()) return Outcome::NoRoom;
    if (!std::exchange(group.HasToldOfNoRoom, true)) engine::Post(_outOfDiskSpace);
    return group.IsWrittenDown ? Outcome::Blocked : Outcome::NoRoom;
}

/// Whether the disk has enough space for a group of changes, so that a deed doesn't stop in the middle. If
/// the disk is nearly full, downloads are refused, and older copies are deleted for new ones.
bool IO::FindRoom(const ChangeGroup& group) {
    const std::uint64_t free = engine::Files().FreeBytesForSaves(), needed = group.Room();
    if (group.CanBeHadAgain())
        return engine::Files().HasReserve() && engine::Files().FreeBytes(_deedFile) >= needed;
    if (group.Changes.size() < 2) return true;  // a single change can simply be tried
    if (free >= needed || RemoveOlderCopies(group, needed - free)) return true;
    _analytic.SendWriteFailure(_deedFile, {WriteFailureReason::OutOfDiskSpace, {}}, needed);
    return false;
}

/// Deletes older copies of the records that this group writes or removes, but only if that frees enough
/// space. Returns whether it did.
bool IO::RemoveOlderCopies(const ChangeGroup& group, std::uint64_t missing) {
    std::set<Path> older;  // a group may remove a record and write it anew
    for (const FileChange& change : group.Changes) {
        const std::vector<Path> copies = change.IsOfRing() ? Find(change.File).Files : std::vector<Path>();
        if (!copies.empty()) older.insert(copies.begin(), copies.end() - 1);
    }
    std::uint64_t room = 0;
    for (const Path& copy : older) room += RoomFor(engine::Files().Size(copy).ValueOr(0));
    if (older.empty() || room < missing) return false;
    for (const Path& copy : older) Delete(copy);
    return true;
}

engine::Result<void, WriteFault> IO::WriteDown(ChangeGroup& deed, bool isAgain) {
    const auto fail = [this](const Path& file, const WriteFault& fault, std::size_t size) {
        // Any other fault is reported if the change itself fails, too.
        if (fault.Why == WriteFailureReason::OutOfDiskSpace) _analytic.SendWriteFailure(file, fault, size);
        return fault;
    };
    for (const FileChange& change : deed.Changes) {
        const auto ready = TryOut(change);
        if (ready) continue;
        if (!isAgain || ready.Fault().Why == WriteFailureReason::OutOfDiskSpace)
            return fail(change.File, ready.Fault(), change.Bytes.size());
        // This file must not cost the player all others: what fails now is given up.
        deed.Tried = deed.Changes.size();
    }
    const std::string list = WriteChanges(deed.Changes);
    const auto written = WriteFile(_deedFile, list, std::nullopt);
    if (!written) return fail(_deedFile, written.Fault(), list.size());
    return {};
}

engine::Result<void, WriteFault> IO::Do(const FileChange& change, bool isAgain) {
    switch (change.What) {
    case FileChange::Kind::AddCopy:
        return AddCopy(change.File, change.Bytes, isAgain);
    case FileChange::Kind::Replace:
        if (!change.CanBeHadAgain()) return WriteFile(change.File, change.Bytes, std::nullopt);
        if (const auto written = engine::Files().WriteSpare(change.File, change.Bytes); !written)
            return FaultOf(written);
        return {};
    case FileChange::Kind::RemoveCopies:
        RemoveCopies(change.File);
        return {};
    case FileChange::Kind::Remove:
        Delete(change.File);
        return {};
    }
    return {};
}

engine::Result<void, WriteFault> IO::AddCopy(const Path& file, std::string_view bytes, bool isAgain) try {
    const Backups ring = Find(file);
    const bool isThere =
        isAgain && !ring.Files.empty() && engine::Files().Read(ring.Files.back()).ValueOr({}) == bytes;
    if (isThere) return {};
    auto written = WriteFile(ring.Next, bytes, TimeOfNext(ring));
    if (written && !ring.Outdated.empty()) Delete(ring.Outdated);
    return written;
} catch (const std::filesystem::filesystem_error& error) {  // thrown if the folder can't be listed
    return WriteFault{WriteFailureReason::Undefined, error.what()};
}

void IO::RemoveCopies(const Path& file) try {
    const Backups ring = Find(file);
    // The newest copy is deleted last. Otherwise an older copy could replace it if the game is killed in
    // between.
    for (const Path& copy : ring.Files) Delete(copy);
    for (const Path& copy : ring.Misnamed) Delete(copy);
} catch (const std::filesystem::filesystem_error& error) {
    _analytic.SendDeleteFailure(file, error.what());
}

void IO::Delete(const Path& file) {
    if (engine::Files().AddToReserve(file)) return;
    auto removed = engine::Files().Remove(file);
    if (!removed) removed = engine::Files().Remove(file);  // it may fail only once
    if (!removed) _analytic.SendDeleteFailure(file, removed.Fault());
}

// ---- Files of older versions of the game

bool IO::TryMigrate(const MigrationInfo& info) {
    const auto fail = [&](MigrationFailureReason reason, const std::string& text = {}) {
        _analytic.SendMigrationFailure(info, reason, text);
        return false;
    };
    if (!info.IsValid()) return fail(MigrationFailureReason::InvalidMigrationInfo);

    const Path file = info.TargetDirectory / info.TargetFileName;
    if (IsExists(file)) return fail(MigrationFailureReason::DataAlreadyExistsOnDisk);
    const std::vector<Path>& old = info.FullPathsFromEarlyToLate;
    const std::size_t surplus = old.size() - std::min(old.size(), static_cast<std::size_t>(_saveFilesCount));
    // The newest copy is moved first. If a later move fails, only older copies are missing.
    for (std::size_t i = old.size(); i-- > surplus;) {
        const auto moved = engine::Files().Move(old[i], Backups::PathOf(file, static_cast<int>(i - surplus)));
        if (!moved) return fail(MigrationFailureReason::Undefined, moved.Fault());
    }
    for (std::size_t i = 0; i < surplus; ++i) Delete(old[i]);
    return true;
}

}  // namespace core
