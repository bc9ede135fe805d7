#pragma once

#include "gameplay/board/ReleaseRules.h"

#include <functional>
#include <vector>

namespace gameplay {

/// Shows where an arrow would go.
struct GuideLine {
    int Arrow = 0;
    bool IsMistake = false;  // the arrow has been tapped in vain
};

/// Those of all arrows on the field, in the order in which they are drawn: mistakes lie over the others. An
/// arrow whose head lies on a mistake's line, to the right of that one or below it, has none.
std::vector<GuideLine> GuideLines(const ReleaseRules& rules, const std::function<bool(int arrow)>& isMistake);

}  // namespace gameplay
