#include "ui/kit/AmountFormatter.h"

#include "core/localization/TextIn.h"
#include "engine/base/Format.h"

namespace ui {

std::string FormatAmount(std::int64_t amount,
    bool withPlus,
    const core::LocalizationController& texts,
    const core::FeatureContent* feature) {
    std::string number = engine::Format("{0}", amount), symbol;
    const auto shorten = [&](std::int64_t unit, const engine::TextKey& name) {
        const std::int64_t tenths = amount % unit * 10 / unit;
        number = engine::Format("{0}", amount / unit);
        if (tenths != 0) number += texts.GetLanguage().NumberDecimalSeparator + engine::Format("{0}", tenths);
        symbol = core::TextIn(feature, texts, name);
    };
    if (amount >= 1'000'000) {
        shorten(1'000'000, "um_counter_m"_text);
    } else if (amount >= 1'000) {
        shorten(1'000, "um_counter_k"_text);
    }
    return engine::Format(
        core::TextIn(feature, texts, "um_counter_mask"_text), withPlus ? "+" : "", number, symbol);
}

std::string FormatAmount(const IAmountFormatter& own,
    std::int64_t amount,
    bool withPlus,
    const core::LocalizationController& texts,
    const engine::Node& place) {
    if (own) return own(amount, withPlus);
    const auto* scope = core::FeatureScope::Of(place);
    return FormatAmount(amount, withPlus, texts, scope ? scope->Content().get() : nullptr);
}

}  // namespace ui
