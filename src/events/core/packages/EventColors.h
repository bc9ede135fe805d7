#pragma once

#include "core/runtime/FeatureScope.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Math.h"
#include "engine/data/Fields.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace events {

enum class EventTheme { Day, Evening };
engine::InCamelCase Names(EventTheme);

/// The colors of an event, as in its author's `colors.xml`.
struct EventColors {
    struct Pair {
        void Fields(engine::Visitor& visit);
        std::string Key;
        engine::Color Day, Evening;
        std::map<std::string, engine::Color, std::less<>> Others;  // for further themes of the game, by name
    };
    void Fields(engine::Visitor& visit);

    void AddTo(core::FeatureContent& content) const;

    std::vector<Pair> Colors;
    /// The look in themes of the game that the package doesn't know. None: the game's own colors.
    std::optional<EventTheme> DefaultTheme;
};

}  // namespace events
