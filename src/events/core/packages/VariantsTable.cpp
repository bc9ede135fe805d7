#include "events/core/packages/VariantsTable.h"

#include "events/core/packages/EventPackages.h"

namespace events {

engine::Result<std::string> VariantsTable::Write(const Map& table) {
    if (table.empty()) return engine::Fail(std::string("variants table is empty"));
    return core::WriteBareValue(table);
}

engine::Result<VariantsTable::Map> VariantsTable::Read(std::string_view bytes) {
    auto table = core::ReadBareValue<Map>(bytes);
    if (!table) return engine::Fail(std::move(table.Fault().Reason));
    return std::move(*table);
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
