#pragma once

#include "engine/scene/Template.h"

#include <string>

namespace engine {

/// Says what a template lacks to replace another one, the model, for which code was written. The template
/// must have each component that the model's root has, and all nodes and components to which the fields of
/// those point. The same holds for templates in their fields. Returns an empty text if nothing is missing.
std::string LacksOf(const Template& own, const Template& model);

}  // namespace engine
