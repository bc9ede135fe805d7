#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

namespace events {

class LevelsPackage;

/// Which of a package's balances belongs to which variant of the game: the entry "variants_table".
struct VariantsTable {
    static constexpr std::string_view Name = "variants_table";
    using Map = std::map<std::uint32_t, std::uint32_t>;

    static engine::Result<std::string> Write(const Map& table);
    static engine::Result<Map> Read(std::string_view bytes);
    /// 0 is the plain balance, which variant 0 has without a table.
    static engine::Result<std::uint32_t> Select(const LevelsPackage& levels, std::uint32_t variant);
};

}  // namespace events
