#pragma once

#include "core/serializer/RecordReader.h"

#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <string_view>

namespace tools {

/// What the game calls the parts of one of its records. Stored data itself carries only numbers.
struct RecordNames {
    struct Field {
        std::string Name;
        std::string_view (*ValueName)(std::int64_t value) = nullptr;  // for enums that have names
    };
    struct Class {
        std::string Name;
        std::map<std::uint8_t, Field> Fields;  // by index
    };

    std::string Name;
    std::string_view Head;  // a container of this record up to the first field
    std::map<std::uint8_t, Class> Classes;
};

/// All records that are a file or a message of their own.
std::span<const RecordNames> KnownRecords();

/// Modules use the same small numbers, so the record that is most like the container is taken.
/// None when each one differs from it in most fields: no name is better than a wrong one.
const RecordNames* FindNames(const core::RecordReader& container);

}  // namespace tools
