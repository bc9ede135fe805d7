#include "events/core/packages/VariantsTable.h"

#include "events/core/packages/EventPackages.h"

#include <cstring>

namespace events {

namespace {

template <class T>
void Append(std::string& bytes, T number) {
    bytes.append(reinterpret_cast<const char*>(&number), sizeof(number));
}
template <class T>
T Take(std::string_view& bytes) {
    T number;
    std::memcpy(&number, bytes.data(), sizeof(number));
    bytes.remove_prefix(sizeof(number));
    return number;
}

}  // namespace

engine::Result<std::string> VariantsTable::Write(const Map& table) {
    if (table.empty()) return engine::Fail(std::string("variants table is empty"));
    if (table.size() > UINT16_MAX) return engine::Fail(std::string("variants table is too long"));
    std::string bytes;
    Append(bytes, static_cast<std::uint16_t>(table.size()));
    for (const auto& [variant, balance] : table) {
        Append(bytes, variant);
        Append(bytes, balance);
    }
    return bytes;
}

engine::Result<VariantsTable::Map> VariantsTable::Read(std::string_view bytes) {
    if (bytes.size() < sizeof(std::uint16_t)) return engine::Fail(std::string("variants table is cut short"));
    const std::size_t count = Take<std::uint16_t>(bytes);
    constexpr std::size_t row = 2 * sizeof(std::uint32_t);
    if (bytes.size() < count * row) return engine::Fail(std::string("variants table is cut short"));
    Map table;
    for (std::size_t i = 0; i < count; ++i) {
        const auto variant = Take<std::uint32_t>(bytes);
        table[variant] = Take<std::uint32_t>(bytes);
    }
    return table;
}

engine::Result<std::uint32_t> VariantsTable::Select(const LevelsPackage& levels, std::uint32_t variant) {
    if (variant == 0) return 0u;
    const auto bytes = levels.Read(Name);
    if (!bytes || bytes->empty()) return engine::Fail(std::string("variants table bytes are null or empty"));
    const auto table = Read(*bytes);
    if (!table) return engine::Fail(table.Fault());
    const auto found = table->find(variant);
    if (found == table->end()) return engine::Fail(std::string("variant not found in table"));
    return found->second;
}

}  // namespace events
