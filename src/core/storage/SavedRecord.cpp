#include "core/storage/SavedRecord.h"

#include "core/data/ApplicationUtils.h"
#include "engine/base/Log.h"
#include "engine/run/Posted.h"
#include "engine/run/Tasks.h"

#include <memory>
#include <mutex>
#include <utility>

namespace core {

using Kind = SavedRecordFault::Kind;

/// A record that another thread reads before its first use.
struct SavedRecordBase::Ahead {
    std::mutex Reading;            // locked while the other thread reads
    bool IsWanted = true;          // false from the first use on
    std::shared_ptr<void> Record;  // none if there is no copy, or a damaged one
    engine::Path Copy;             // where it was read
    engine::Date Time;             // when that copy was written
};

SavedRecordBase::SavedRecordBase(LocalStorage& storage,
    const engine::Path& folder,
    const std::string& file,
    const std::type_info& record,
    std::function<void(const SavedRecordFault&)> report)
    : _storage(storage),
      _file(storage.PathOf(
          folder.empty() ? folder : ApplicationUtils::OpsSaveDirectory() / folder, file, record)),
      _report(std::move(report)) {
    storage.UserDataRemoved.Add(*this, &SavedRecordBase::Remove);
}

void SavedRecordBase::Remove() {
    _ahead = nullptr;
    Forget();
    _storage.Disk().Change({FileChange::Kind::RemoveCopies, _file, {}});
}

/// The other thread neither reports nor repairs anything. If it has found no record, the first use reads the
/// copies on the main thread, as it does without reading ahead.
void SavedRecordBase::ReadAhead(std::shared_ptr<void> (*read)(std::string_view)) {
    _ahead = std::make_shared<Ahead>();
    engine::Tasks().Run([ahead = _ahead, read, file = _file, count = _storage.Disk().SaveFilesCount()] {
        const std::lock_guard reading(ahead->Reading);
        if (!ahead->IsWanted) return;
        try {
            const Backups ring = Backups::Find(file, count);
            if (ring.Files.empty()) return;
            ahead->Copy = ring.Files.back();
            ahead->Time = engine::Files().Modified(ahead->Copy).ValueOr({});
            ahead->Record = read(engine::Files().Read(ahead->Copy).ValueOr({}));
        } catch (const std::filesystem::filesystem_error&) {  // thrown if the folder can't be listed
        }
    });
}

std::shared_ptr<void> SavedRecordBase::TakeReadAhead() const {
    const auto ahead = std::exchange(_ahead, nullptr);
    if (!ahead) return nullptr;
    const std::lock_guard reading(ahead->Reading);
    ahead->IsWanted = false;
    const bool isNewest = ahead->Record && _storage.Disk().IsNewest(_file, ahead->Copy, ahead->Time);
    return isNewest ? ahead->Record : nullptr;
}

void SavedRecordBase::Report(Kind what, std::string why) const {
    if (_report) _report({what, _file, std::move(why)});
}

bool SavedRecordBase::Read(const std::function<engine::Result<void>(std::string_view)>& accept) const {
    const auto read = _storage.Disk().Read(_file, [&](std::string_view copy) {
        const auto accepted = accept(copy);
        if (!accepted) Report(Kind::BadCopy, accepted.Fault());
        return accepted.Ok();
    });
    if (read && !*read) Report(Kind::OlderCopy, {});
    if (!read && read.Fault() != ReadFailureReason::FileNotFound) {
        Report(Kind::Lost, std::string(engine::NameOf(read.Fault())));
    }
    return read.Ok();
}

bool SavedRecordBase::IsStorable(const engine::Result<std::string>& bytes) const {
    if (bytes) return true;
    engine::Log().Error(_file.string() + ": " + bytes.Fault());
    Report(Kind::NotStorable, bytes.Fault());
    return false;
}

void SavedRecordBase::WriteLater(engine::Result<std::string> bytes) {
    IsStorable(bytes);
    auto failed = engine::Guard(*this,
        [this](WriteFailureReason why) { Report(Kind::NotWritten, std::string(engine::NameOf(why))); });
    // If the record can't be stored, the bytes are empty. The storage refuses empty bytes and reports that.
    _storage.Disk().Change(
        {FileChange::Kind::AddCopy, _file, std::move(bytes).ValueOr({}), [failed](WriteFailureReason why) {
             engine::Post([failed, why]() mutable { failed(why); });
         }});
}

bool SavedRecordBase::Write(engine::Result<std::string> bytes) {
    if (_storage.Disk().IsInDeed()) {
        WriteLater(std::move(bytes));
        return true;
    }
    IsStorable(bytes);
    auto fault = std::make_shared<std::optional<WriteFailureReason>>();
    _storage.Disk().Change(
        {FileChange::Kind::AddCopy, _file, std::move(bytes).ValueOr({}), [fault](WriteFailureReason why) {
             *fault = why;
         }});
    const bool isDone = _storage.Finish();
    if (*fault) Report(Kind::NotWritten, std::string(engine::NameOf(**fault)));
    return isDone && !*fault;
}

}  // namespace core
