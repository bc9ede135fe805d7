#include "ui/kit/AmountFormatter.h"

#include "core/localization/LocalizationController.h"
#include "engine/base/Format.h"

namespace ui {

std::string FormatAmount(std::int64_t amount, bool withPlus, const core::LocalizationController& texts) {
    return FormatAmount(amount, withPlus, texts, [&texts](std::string_view name) {
        return texts.GetValueByKey("um_" + std::string(name));
    });
}

std::string FormatAmount(std::int64_t amount,
    bool withPlus,
    const core::LocalizationController& texts,
    const std::function<std::string(std::string_view name)>& word) {
    std::string number = engine::Format("{0}", amount), symbol;
    const auto shorten = [&](std::int64_t unit, const char* name) {
        const std::int64_t tenths = amount % unit * 10 / unit;
        number = engine::Format("{0}", amount / unit);
        if (tenths != 0) number += texts.GetLanguage().NumberDecimalSeparator + engine::Format("{0}", tenths);
        symbol = word(name);
    };
    if (amount >= 1'000'000) {
        shorten(1'000'000, "counter_m");
    } else if (amount >= 1'000) {
        shorten(1'000, "counter_k");
    }
    return engine::Format(word("counter_mask"), withPlus ? "+" : "", number, symbol);
}

}  // namespace ui
