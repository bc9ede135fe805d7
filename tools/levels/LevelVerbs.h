#pragma once

#include "tools/Verbs.h"

namespace tools {

/// `fletch levels make|check|draw|order`
int Levels(Arguments arguments);

}  // namespace tools
