#pragma once

#include "core/serializer/Records.h"
#include "core/storage/LocalStorage.h"

#include <functional>
#include <optional>
#include <string>
#include <utility>

namespace core {

/// What went wrong with a record. The storage has reported it already, by the file's name.
struct SavedRecordFault {
    enum class Kind {
        BadCopy,      // a copy holds no such record: an older one is tried
        Lost,         // there are copies, but none can be read: a new record begins
        NotStorable,  // a text or list is too long, or a part is missing: nothing is written
        NotWritten,   // the disk refused, and not for want of room. The next save tries again
    };
    Kind What;
    engine::Path File;
    std::string Why;  // the reader's words, or the name of a ReadFailureReason or WriteFailureReason
};

/// What a module may want otherwise.
template <class T>
struct SavedRecordCare {
    std::function<T()> Begin = [] { return T(); };        // a new player's record
    std::function<void(T&)> Mend;                         // what older versions left out, right after reading
    std::function<void(const SavedRecordFault&)> Report;  // faults, to be told under the module's own name
};

/// A saved file with a ring of older copies, whatever record it holds.
class SavedRecordBase : public engine::Tracked {
public:
    bool IsOnDisk() const { return _storage.Disk().IsExists(_file); }
    /// Removes the record and its file. The next use begins with a new record.
    void Remove();

protected:
    SavedRecordBase(LocalStorage& storage,
        const engine::Path& folder,
        const std::string& file,
        const std::type_info& record,
        std::function<void(const SavedRecordFault&)> report);

    /// False when there is no copy that can be read.
    bool Read(const std::function<engine::Result<void>(std::string_view copy)>& accept) const;
    bool Write(engine::Result<std::string> bytes);
    void WriteLater(engine::Result<std::string> bytes);

private:
    virtual void Forget() = 0;
    void Report(SavedRecordFault::Kind what, std::string why) const;
    bool IsStorable(const engine::Result<std::string>& bytes) const;

    LocalStorage& _storage;
    engine::Path _file;
    std::function<void(const SavedRecordFault&)> _report;
};

/// A record that a module keeps in its folder between two runs. It is read at its first use, changed in
/// place, and written when the module says so:
///
///     core::SavedRecord<ModuleData> _data{storage, "com.quellmoor.awards", "ModuleData"};
///     _data->Claims.push_back(claim);
///     _data.SaveLater();
///
/// - What belongs together, in one record or in several, is saved and removed within a `core::Deed`.
/// - It goes with the player's data: the next use begins with a new record.
/// - A copy on the disk that can't be read is passed over for the one before it.
///
/// Main thread. The storage outlives it.
template <StoredRecord T>
class SavedRecord final : public SavedRecordBase {
public:
    /// A folder's plain name means one beside those of the other features; an absolute path is taken as it
    /// is. The file's name may have folders in it, but can't lead out of the folder: that throws.
    SavedRecord(LocalStorage& storage,
        const engine::Path& folder,
        const std::string& file,
        SavedRecordCare<T> care = {})
        : SavedRecordBase(storage, folder, file, typeid(T), std::move(care.Report)),
          _begin(std::move(care.Begin)), _mend(std::move(care.Mend)) {}

    T& operator*() { return Data(); }
    T* operator->() { return &Data(); }
    const T& operator*() const { return Data(); }
    const T* operator->() const { return &Data(); }

    /// The record as it is now, written soon, or once there is room. No frame waits for the disk.
    void SaveLater() { WriteLater(WriteRecord(Data())); }
    /// Returns when the record is safe, and all that was saved before it. For moments after which the game
    /// may not go on, such as `may_stop`. False when it isn't. Within a deed it is safe with the deed.
    bool Save() { return Write(WriteRecord(Data())); }

private:
    void Forget() override { _data.reset(); }
    T& Data() const;

    std::function<T()> _begin;
    std::function<void(T&)> _mend;
    mutable std::optional<T> _data;  // none until its first use
};

template <StoredRecord T>
T& SavedRecord<T>::Data() const {
    if (_data) return *_data;
    std::optional<T> found;
    const bool isRead = Read([&](std::string_view copy) -> engine::Result<void> {
        auto record = ReadRecord<T>(copy);
        if (!record) return engine::Fail(record.Fault().Reason);
        found = std::move(*record);
        return {};
    });
    if (isRead && _mend) _mend(*found);
    _data = isRead ? std::move(*found) : _begin();
    return *_data;
}

}  // namespace core
