#pragma once

#include "core/serializer/RecordNames.h"

#include <optional>

namespace tools {

/// Modules use the same small numbers, so the record that is most like the container is taken.
/// None when each one differs from it in most fields: no name is better than a wrong one.
std::optional<core::RecordNames> FindNames(const core::RecordReader& container);

}  // namespace tools
