#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace core {
class LocalizationController;
}

namespace ui {

/// "950", "1.9K", "+12M" as the language writes them. Nothing is rounded up: a player never sees more than is
/// there.
std::string FormatAmount(std::int64_t amount, bool withPlus, const core::LocalizationController& texts);
/// In the words of a feature: `word` has the texts "counter_mask", "counter_k" and "counter_m".
std::string FormatAmount(std::int64_t amount,
    bool withPlus,
    const core::LocalizationController& texts,
    const std::function<std::string(std::string_view name)>& word);

}  // namespace ui
