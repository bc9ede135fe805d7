#pragma once

#include "core/serializer/StoredForm.h"

#include <string>
#include <vector>

namespace services {

/// Letters to the makers that were written without a network. The oldest comes first.
struct UnsentLetters {
    std::vector<std::string> Letters;
};

}  // namespace services

template <>
inline constexpr auto core::StoredForm<services::UnsentLetters> = core::Record(
    {.Container = 2, .Class = 1}, core::StoredArray(1, &services::UnsentLetters::Letters));
