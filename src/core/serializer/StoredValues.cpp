#include "core/serializer/StoredValues.h"

#include "engine/base/ClassName.h"
#include "engine/base/Format.h"

namespace core {

namespace {

constexpr std::size_t MaxLength = 65535;  // because lengths and counts are stored in two bytes

}  // namespace

void RecordSize::AddCount(std::size_t count, const char* kind) {
    Bytes += 2;
    if (count <= MaxLength || !Fault.empty()) return;
    Fault = engine::Format("Try serialize too long {0}. length: {1}. limit: {2}", kind, count, MaxLength);
}

void RecordSize::AddText(std::size_t length) {
    Bytes += 2 + length;
    if (length <= MaxLength || !Fault.empty()) return;
    Fault =
        engine::Format("Try serialize too long string. length (bytes): {0}. limit: {1}", length, MaxLength);
}

void RecordSize::AddMissing(const std::type_info& type) {
    if (Fault.empty())
        Fault = "[Serializer] Try serialize null object of type '" + engine::ShortName(type) + "'";
}

}  // namespace core
