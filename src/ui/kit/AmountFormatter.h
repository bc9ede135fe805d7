#pragma once

#include <cstdint>
#include <string>

namespace core {
class LocalizationController;
}

namespace ui {

/// "950", "1.9K", "+12M" as the language writes them. Nothing is rounded up: a player never sees more than is
/// there.
std::string FormatAmount(std::int64_t amount, bool withPlus, const core::LocalizationController& texts);

}  // namespace ui
