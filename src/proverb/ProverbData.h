#pragma once

#include "core/serializer/StoredForm.h"
#include "engine/data/Fields.h"

#include <cstdint>
#include <string>

namespace proverb {

/// The file assets/proverb/settings.xml. Without it the game doesn't have the feature.
struct ProverbSettings {
    void Fields(engine::Visitor& visit) { VISIT(Server); }
    std::string Server;
};

/// The server's answer, as JSON.
struct Saying {
    void Fields(engine::Visitor& visit) { VISIT(Number, Text); }
    std::int32_t Number = 0;  // the number of the day to which the saying belongs
    std::string Text;
};

/// The server's answer as it is stored, until the next answer replaces it.
struct ProverbData {
    std::int32_t Number = 0;  // the number of the day to which the saying belongs; 0: there was no answer yet
    std::string Text;
    std::int32_t SeenNumber = 0;
};

}  // namespace proverb

template <>
inline constexpr auto core::StoredForm<proverb::ProverbData> = core::Record({.Container = 1, .Class = 1},
    core::Stored(1, &proverb::ProverbData::Number),
    core::Stored(2, &proverb::ProverbData::Text),
    core::Stored(3, &proverb::ProverbData::SeenNumber));
