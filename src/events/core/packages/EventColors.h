#pragma once

#include "core/runtime/FeatureScope.h"
#include "engine/base/Math.h"
#include "engine/data/Fields.h"

#include <string>
#include <vector>

namespace events {

/// The colors of an event, as in its author's `colors.xml`.
struct EventColors {
    struct Pair {
        void Fields(engine::Visitor& visit);
        std::string Key;
        engine::Color Day, Evening;
    };
    void Fields(engine::Visitor& visit);

    void AddTo(core::FeatureContent& content) const;

    std::vector<Pair> Colors;
};

}  // namespace events
