#pragma once

#include "core/serializer/Records.h"
#include "core/storage/IO.h"
#include "engine/base/Ref.h"

#include <optional>
#include <string>

namespace core {

/// What was to become of a record.
enum class RecordStep { Reading, Writing };

/// A saved file, whatever record it holds. Main thread.
class DataWrapperBase : public engine::Tracked {
public:
    void Initialize(IO& io, engine::Path path);  // by the storage

    bool IsExistsOnDisk() { return _io->IsExists(_path); }

protected:
    bool WriteBytes(engine::Result<std::string> bytes);
    void WriteBytesAsync(engine::Result<std::string> bytes);
    /// A copy holds no such record, or the record can't be turned into bytes; nothing is written then.
    virtual void OnRecordFault(RecordStep, const std::string&) {}
    /// Called after a failed write, which has been reported. The record in memory is unchanged.
    virtual void OnWriteFailed(WriteFailureReason) {}

    IO* _io = nullptr;
    engine::Path _path;

private:
    /// A record that can't be stored leaves no bytes, which the storage refuses and reports.
    std::string BytesOrNone(engine::Result<std::string> bytes);
};

/// A record that is read at its first use, changed in place and written when its owner says so.
/// A copy that can't be read is passed over for the one before it.
template <StoredRecord T>
class LazyDataWrapper : public DataWrapperBase {
public:
    T& Data() {
        if (!_data) _data.emplace(ReadOrCreate());
        return *_data;
    }
    /// Returns when the record is safe on the disk. False: it is not, and OnWriteFailed knows why.
    bool Write() { return WriteBytes(WriteRecord(Data())); }
    /// Writes the record as it is now, later. Writes of one file keep their order.
    void WriteAsync() { WriteBytesAsync(WriteRecord(Data())); }
    /// Removes all copies. The next use begins with a new record.
    void Delete() {
        _data.reset();
        _io->DeleteFileWithBackups(_path);
    }

protected:
    virtual T Create() { return T(); }
    /// Mends what an older version of the game may have left out.
    virtual void ValidateDataAfterRead(T&) {}
    /// There are copies, but none can be read.
    virtual T OnReadFailed(ReadFailureReason) { return Create(); }

private:
    T ReadOrCreate() {
        std::optional<T> record;
        const auto read = _io->Read(_path, [&](std::string_view copy) {
            auto found = ReadRecord<T>(copy);
            if (found) {
                record.emplace(std::move(*found));
            } else {
                OnRecordFault(RecordStep::Reading, found.Fault().Reason);
            }
            return record.has_value();
        });
        if (read) {
            ValidateDataAfterRead(*record);
            return std::move(*record);
        }
        return read.Fault() == ReadFailureReason::FileNotFound ? Create() : OnReadFailed(read.Fault());
    }

    std::optional<T> _data;
};

}  // namespace core
