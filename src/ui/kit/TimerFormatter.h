#pragma once

#include "engine/base/Date.h"

#include <functional>
#include <string>

namespace ui {

/// Writes the time that is left in a feature's own form, such as "3 days". It is asked once a second.
using ITimerFormatter = std::function<std::string(engine::Duration left)>;

}  // namespace ui
