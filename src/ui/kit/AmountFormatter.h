#pragma once

#include <cstdint>
#include <string>

namespace core {
struct FeatureContent;
class LocalizationController;
}  // namespace core

namespace ui {

/// "950", "1.9K", "+12M" as the language writes them. Nothing is rounded up: a player never sees more than is
/// there. A feature may have its own words for it.
std::string FormatAmount(std::int64_t amount,
    bool withPlus,
    const core::LocalizationController& texts,
    const core::FeatureContent* feature = nullptr);

}  // namespace ui
