#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace core {
struct FeatureContent;
class LocalizationController;
}  // namespace core

namespace engine {
class Node;
}

namespace ui {

/// Writes an amount in a feature's own form, such as "30 min". `withPlus` is true for a gain.
using IAmountFormatter = std::function<std::string(std::int64_t amount, bool withPlus)>;

/// Writes amounts as the language does: "950", "1.9K", "+12M". Amounts are rounded down, so the player never
/// reads more than there is. A feature can have its own texts for "K" and "M".
std::string FormatAmount(std::int64_t amount,
    bool withPlus,
    const core::LocalizationController& texts,
    const core::FeatureContent* feature = nullptr);
/// The same for a label at `place`: in the feature's own form, if it has one, or else with the texts of the
/// package to which the place belongs.
std::string FormatAmount(const IAmountFormatter& own,
    std::int64_t amount,
    bool withPlus,
    const core::LocalizationController& texts,
    const engine::Node& place);

}  // namespace ui
