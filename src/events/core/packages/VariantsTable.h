#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

namespace events {

class LevelsPackage;

/// Which balance in a package belongs to which variant of the game. Read from the entry "variants_table".
struct VariantsTable {
    static constexpr std::string_view Name = "variants_table";
    using Map = std::map<std::uint32_t, std::uint32_t>;

    static engine::Result<std::string> Write(const Map& table);
    static engine::Result<Map> Read(std::string_view bytes);
    /// The number of the balance for this variant. Variant 0 always has the plain balance, number 0.
    static engine::Result<std::uint32_t> Select(const LevelsPackage& levels, std::uint32_t variant);
};

}  // namespace events
