#pragma once

#include "core/serializer/StoredForm.h"
#include "engine/data/Fields.h"

#include <cstdint>
#include <string>

namespace proverb {

/// assets/proverb/settings.xml. A game without that file hasn't got the feature.
struct ProverbSettings {
    static void Fields(ProverbSettings& self, engine::Visitor& visit) { visit("server", self.Server); }
    std::string Server;
};

/// What the server says, and what is stored until it says something else.
struct ProverbData {
    static void Fields(ProverbData& self, engine::Visitor& visit) {
        visit("number", self.Number);
        visit("text", self.Text);
    }
    std::int32_t Number = 0;  // counts the days; 0: none has come yet
    std::string Text;
    std::int32_t SeenNumber = 0;
};

}  // namespace proverb

template <>
inline constexpr auto core::StoredForm<proverb::ProverbData> = core::Record({.Container = 1, .Class = 1},
    core::Stored(1, &proverb::ProverbData::Number),
    core::Stored(2, &proverb::ProverbData::Text),
    core::Stored(3, &proverb::ProverbData::SeenNumber));
