#pragma once

#include "core/serializer/StoredForm.h"

#include <string>
#include <vector>

namespace services {

/// What players have written to the makers while there was no network, the oldest first.
struct UnsentLetters {
    std::vector<std::string> Letters;
};

}  // namespace services

template <>
inline constexpr auto core::StoredForm<services::UnsentLetters> = core::Record(
    {.Container = 2, .Class = 1}, core::StoredArray(1, &services::UnsentLetters::Letters));
