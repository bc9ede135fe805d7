#pragma once

#include "gameplay/board/ReleaseRules.h"

#include <functional>
#include <vector>

namespace gameplay {

/// A line that shows where an arrow would go.
struct GuideLine {
    int Arrow = 0;
    bool IsMistake = false;  // the arrow was tapped while it was blocked
};

/// The guide lines of all arrows on the field, in drawing order: those of arrows that were tapped by mistake
/// lie on top. An arrow has no line of its own if its head lies on the line of such a mistake that points
/// right or down.
std::vector<GuideLine> GuideLines(const ReleaseRules& rules, const std::function<bool(int arrow)>& isMistake);

}  // namespace gameplay
