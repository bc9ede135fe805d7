#pragma once

#include "engine/base/EnumNames.h"

namespace core {

enum class StatusBarStyle { Default, Light, Dark };
constexpr auto Names(StatusBarStyle) {
    return std::array{
        engine::Named{StatusBarStyle::Default, "default"},
        engine::Named{StatusBarStyle::Light, "light"},
        engine::Named{StatusBarStyle::Dark, "dark"},
    };
}

}  // namespace core
