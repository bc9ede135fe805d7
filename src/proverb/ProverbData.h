#pragma once

#include "core/serializer/StoredForm.h"
#include "engine/data/Fields.h"

#include <cstdint>
#include <string>

namespace proverb {

/// assets/proverb/settings.xml. A game without that file hasn't got the feature.
struct ProverbSettings {
    void Fields(engine::Visitor& visit) { VISIT(Server); }
    std::string Server;
};

/// What the server says, as JSON.
struct Saying {
    void Fields(engine::Visitor& visit) { VISIT(Number, Text); }
    std::int32_t Number = 0;  // counts the days
    std::string Text;
};

/// What is stored until the server says something else.
struct ProverbData {
    std::int32_t Number = 0;  // 0: none has come yet
    std::string Text;
    std::int32_t SeenNumber = 0;
};

}  // namespace proverb

template <>
inline constexpr auto core::StoredForm<proverb::ProverbData> = core::Record({.Container = 1, .Class = 1},
    core::Stored(1, &proverb::ProverbData::Number),
    core::Stored(2, &proverb::ProverbData::Text),
    core::Stored(3, &proverb::ProverbData::SeenNumber));
