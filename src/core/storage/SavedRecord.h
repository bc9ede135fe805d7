#pragma once

#include "core/serializer/Records.h"
#include "core/storage/LocalStorage.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>

namespace core {

/// A fault with a saved record. The storage has already reported it, but only with the file's name.
struct SavedRecordFault {
    enum class Kind {
        BadCopy,      // a copy isn't a valid record; the one before it is tried
        OlderCopy,    // the newest copy is damaged, empty or unreadable, and an older one is used
        Lost,         // none of the copies can be read; a new record begins
        NotStorable,  // a text or list is too long, or a part is missing; nothing is written
        NotWritten,   // the disk refused it, but isn't full; the next save tries again
    };
    Kind What;
    engine::Path File;
    std::string Why;  // the text of the fault, or the name of its reason
};

/// Functions with which a module can take part in making, reading and reporting its record.
template <class T>
struct SavedRecordCare {
    std::function<T()> Begin = [] { return T(); };  // makes the record of a new player
    std::function<void(T&)> Mend;                   // called after reading, to add what older versions lack
    // Called for each fault, so that a module can report it under its own name.
    std::function<void(const SavedRecordFault&)> Report;
    // For large records: another thread reads the record as soon as this object is made. The first use waits
    // for that thread only if it is reading just then.
    bool IsReadAhead = false;
};

/// The common base of all saved records: a file with a ring of older copies.
class SavedRecordBase : public engine::Tracked {
public:
    bool IsOnDisk() const { return _storage.Disk().IsExists(_file); }
    /// Deletes the record and its file. Its next use begins with a new record.
    void Remove();

    /// Raised by `SetField`, with the name of the changed field.
    engine::Event<SavedRecordBase&, const std::string&> PropertyChanged;

protected:
    SavedRecordBase(LocalStorage& storage,
        const engine::Path& folder,
        const std::string& file,
        const std::type_info& record,
        std::function<void(const SavedRecordFault&)> report);

    /// Lets another thread read the newest copy with this function, which returns none if it is damaged.
    void ReadAhead(std::shared_ptr<void> (*read)(std::string_view copy));
    /// The record that was read ahead. None if there is none, or if the disk has a newer copy by now.
    std::shared_ptr<void> TakeReadAhead() const;
    /// Reads the newest copy that `accept` takes. Returns false if there is none.
    bool Read(const std::function<engine::Result<void>(std::string_view copy)>& accept) const;
    bool Write(engine::Result<std::string> bytes);
    void WriteLater(engine::Result<std::string> bytes);

private:
    struct Ahead;

    virtual void Forget() = 0;
    void Report(SavedRecordFault::Kind what, std::string why) const;
    bool IsStorable(const engine::Result<std::string>& bytes) const;

    LocalStorage& _storage;
    engine::Path _file;
    std::function<void(const SavedRecordFault&)> _report;
    mutable std::shared_ptr<Ahead> _ahead;  // none after the first use
};

/// A record that a module keeps on the disk. It is read at its first use and can then be changed directly.
/// Call `SaveLater` to write it:
///
///     core::SavedRecord<ModuleData> _data{storage, "com.quellmoor.awards", "ModuleData"};
///     _data->Claims.push_back(claim);
///     _data.SaveLater();
///
/// - To save several changes or records together, use a `core::Deed`.
/// - If the player's data are deleted, the next use begins with a new record.
/// - If a copy on the disk can't be read, the one before it is used.
/// - If the folder itself can't be read, a new record is used until the game's next start, and never written.
///
/// Main thread only. The storage must live longer.
template <StoredRecord T>
class SavedRecord final : public SavedRecordBase {
public:
    /// Makes a saved record. `folder` is a name beside the folders of other features, or an absolute path.
    /// The file's name may contain folders. Throws if it leads out of the folder.
    SavedRecord(LocalStorage& storage,
        const engine::Path& folder,
        const std::string& file,
        SavedRecordCare<T> care = {})
        : SavedRecordBase(storage, folder, file, typeid(T), std::move(care.Report)),
          _begin(std::move(care.Begin)), _mend(std::move(care.Mend)) {
        if (!care.IsReadAhead) return;
        ReadAhead([](std::string_view copy) -> std::shared_ptr<void> {
            RecordReader in(copy);  // not `ReadRecord`, which may report a fault: the first use does that
            auto record = std::make_shared<T>();
            RecordValue<T>::ReadFields(in, in.EnterRoot(StoredForm<T>.Ids.Class, typeid(T)), *record);
            return in.Failed() ? nullptr : record;
        });
    }

    T& operator*() { return Data(); }
    T* operator->() { return &Data(); }
    const T& operator*() const { return Data(); }
    const T* operator->() const { return &Data(); }

    /// Saves the record as it is now. It is written soon, on another thread, or later if the disk is full.
    void SaveLater() { WriteLater(WriteRecord(Data())); }
    /// Saves the record and waits until all saved data are on the disk. Call this if the game may be killed
    /// next. Returns false if that fails. Inside a deed it doesn't wait.
    bool Save() { return Write(WriteRecord(Data())); }

    /// Changes a field and saves the record, but only if the value is another one. Returns whether it is. If
    /// the field's name is given, `PropertyChanged` is raised in between.
    ///   _data.SetField(&ModuleData::IsMusic, false, "IsMusic");
    template <class V>
    bool SetField(V T::*field, const std::type_identity_t<V>& value, const std::string& name = {}) {
        if (Data().*field == value) return false;
        Data().*field = value;
        if (!name.empty()) PropertyChanged.Raise(*this, name);
        SaveLater();
        return true;
    }

private:
    void Forget() override { _data.reset(); }
    T& Data() const;

    std::function<T()> _begin;
    std::function<void(T&)> _mend;
    mutable std::optional<T> _data;  // none until the first use
};

template <StoredRecord T>
T& SavedRecord<T>::Data() const {
    if (_data) return *_data;
    std::optional<T> found;
    if (const auto ahead = std::static_pointer_cast<T>(TakeReadAhead())) found = std::move(*ahead);
    const bool isRead = found || Read([&](std::string_view copy) -> engine::Result<void> {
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
