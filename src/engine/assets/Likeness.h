#pragma once

#include "engine/scene/Template.h"

#include <string>

namespace engine {

/// Says why a template can't replace the model, for which code was written. It must have each component that
/// the model's root has, and whatever those components point to. The same holds for templates in their
/// fields. Returns an empty text if nothing is missing.
std::string LacksOf(const Template& own, const Template& model);

}  // namespace engine
