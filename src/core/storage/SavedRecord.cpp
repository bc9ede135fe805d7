#include "core/storage/SavedRecord.h"

#include "core/data/ApplicationUtils.h"
#include "engine/base/Log.h"
#include "engine/run/Posted.h"

#include <memory>

namespace core {

using Kind = SavedRecordFault::Kind;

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
    Forget();
    _storage.Disk().Change({FileChange::Kind::RemoveCopies, _file, {}});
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
