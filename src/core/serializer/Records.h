#pragma once

#include "core/serializer/RecordReader.h"
#include "core/serializer/StoredForm.h"
#include "core/serializer/StoredValues.h"
#include "engine/base/Result.h"

#include <string>
#include <string_view>

namespace core {

/// Reports a fault in writing or reading, for records with `ReportsFaults`. For any thread.
void ReportRecordFault(const std::string& reason);

/// Writes a record as bytes, for files and servers. They contain their own description, so versions of the
/// game with more or fewer fields can read them. Fails if a text or collection is longer than 65535, or if an
/// optional record is missing.
template <StoredRecord T>
engine::Result<std::string> WriteRecord(const T& record) {
    static_assert(StoredForm<T>.Ids.Container != 0, "this record is only ever part of another one");
    RecordSize size;
    RecordValue<T>::Measure(size, record);
    if (!size.Fault.empty()) {
        if (StoredForm<T>.Ids.ReportsFaults) ReportRecordFault(size.Fault);
        return engine::Fail(std::move(size.Fault));
    }
    constexpr const auto& head = ContainerHead<T>;
    std::string bytes(head.size() + size.Bytes, '\0');
    char* to = std::copy(head.begin(), head.end(), bytes.data());
    RecordValue<T>::Write(to, record);
    const auto length = static_cast<std::uint32_t>(size.Bytes);
    std::memcpy(bytes.data() + ContentLengthAt, &length, sizeof(length));
    return bytes;
}

/// Reads a record. Fields that aren't in the bytes keep their defaults, and unknown ones are skipped. Without
/// any bytes it fails but reports nothing: an empty answer of a server isn't a damaged record.
template <StoredRecord T>
engine::Result<T, RecordFault> ReadRecord(std::string_view bytes) {
    RecordReader in(bytes);
    T record;
    RecordValue<T>::ReadFields(in, in.EnterRoot(StoredForm<T>.Ids.Class, typeid(T)), record);
    if (!in.Failed()) return record;
    if (StoredForm<T>.Ids.ReportsFaults && !bytes.empty()) ReportRecordFault(in.Fault().Reason);
    return in.Fault();
}

/// Writes a single map, list or text without a description. To read it, code must know its type.
template <class V>
engine::Result<std::string> WriteBareValue(const V& value) {
    RecordSize size;
    StoredValue<V>::Measure(size, value);
    if (!size.Fault.empty()) return engine::Fail(std::move(size.Fault));
    std::string bytes(size.Bytes, '\0');
    char* to = bytes.data();
    StoredValue<V>::Write(to, value);
    return bytes;
}

template <class V>
engine::Result<V, RecordFault> ReadBareValue(std::string_view bytes) {
    RecordReader in(bytes, RecordReader::WithoutHead());
    V value{};
    StoredValue<V>::Read(in, value);
    if (in.Failed()) return in.Fault();
    return value;
}

}  // namespace core
