#pragma once

#include "engine/scene/Template.h"

#include <string>

namespace engine {

/// Says what a package's template `own` lacks to replace the game's template `model`. It must have each
/// component of the model's root, and all nodes and components to which fields of these components point. The
/// same holds for templates in such fields. Returns an empty text if nothing is missing.
std::string LacksOf(const Template& own, const Template& model);

}  // namespace engine
