#pragma once

#include "engine/scene/Template.h"

#include <string>

namespace engine {

/// What keeps a template from standing in for another one, to which code was written: a component that the
/// other's root has, or anything to which such a component points there. The same holds for templates in its
/// fields. Empty: nothing does.
std::string LacksOf(const Template& own, const Template& model);

}  // namespace engine
