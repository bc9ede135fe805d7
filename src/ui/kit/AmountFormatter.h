#pragma once

#include <cstdint>
#include <string>

namespace core {
struct FeatureContent;
class LocalizationController;
}  // namespace core

namespace ui {

/// Writes amounts as the language does: "950", "1.9K", "+12M". Amounts are rounded down, so the player never
/// reads more than there is. A feature can have its own texts for "K" and "M".
std::string FormatAmount(std::int64_t amount,
    bool withPlus,
    const core::LocalizationController& texts,
    const core::FeatureContent* feature = nullptr);

}  // namespace ui
