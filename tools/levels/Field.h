#pragma once

#include "tools/levels/Shape.h"

#include <string>
#include <vector>

namespace tools {

/// The field for a name in a plan: `12x16`, or a picture, or both. `12x16:dome` has an outline that fits any
/// size. `14x18:heart` is a full field in which the picture hides. A field without dots means that the name
/// is unknown.
Shape FindField(const std::string& name, const std::vector<NamedShape>& shapes);

}  // namespace tools
