#pragma once

#include "engine/base/EnumNames.h"

namespace core {

enum class StatusBarStyle { Default, Light, Dark };
engine::InCamelCase Names(StatusBarStyle);

}  // namespace core
