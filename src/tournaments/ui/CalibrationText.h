#pragma once

#include "engine/data/Keys.h"
#include "engine/scene/Node.h"

#include <string>

namespace tournaments {

/// Says how many levels the player must still win. The most important part of the text may be marked:
/// "Win <c_desc_h>{0} more levels</c_desc_h> to enter the standings."
struct CalibrationText {
    static CalibrationText Read(const std::string& text);
    /// The text for one level or for more, in the tournament's own words if it has them.
    static CalibrationText Of(const engine::Node& shownBy,
        int levels,
        const engine::TextKey& oneLevelKey,
        const engine::TextKey& manyLevelsKey);

    std::string Before, Marked, After;
};

}  // namespace tournaments
