#pragma once

#include "core/serializer/StoredForm.h"

#include <cstdint>
#include <string>

namespace awards {

/// Marks of the servers' last answers. The game sends them with its next questions, so that the servers don't
/// send the same data again. They are stored in the same folder as the data.
struct ServerMarks {
    std::string CatalogEtag;
    std::string CatalogLanguage;
    std::int64_t UserAwardsTimestamp = 0;
};

}  // namespace awards

template <>
inline constexpr auto core::StoredForm<awards::ServerMarks> = core::Record({.Container = 20, .Class = 1},
    core::Stored(1, &awards::ServerMarks::CatalogEtag),
    core::Stored(2, &awards::ServerMarks::CatalogLanguage),
    core::Stored(3, &awards::ServerMarks::UserAwardsTimestamp));
