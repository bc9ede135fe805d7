#include "core/runtime/DateNumbers.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"

#include <string>

namespace core {

std::int64_t ToSecondsPrecision(engine::Date date) {
    std::int64_t digits = date.Year();
    for (const int part : {date.Month(), date.Day(), date.Hour(), date.Minute(), date.Second()}) {
        digits = digits * 100 + part;
    }
    return digits;
}

engine::Date FromSecondsPrecision(std::int64_t digits, engine::Date otherwise) {
    const auto part = [digits](std::int64_t unit) { return digits / unit % 100; };
    const std::string text = engine::Format("{0:0000}-{1:00}-{2:00} {3:00}:{4:00}:{5:00}",
        digits / 10'000'000'000,
        part(100'000'000),
        part(1'000'000),
        part(10'000),
        part(100),
        part(1));
    if (const auto date = engine::Date::Parse(text)) return *date;
    engine::Log().Info("[core] Can't create DateTime from " + std::to_string(digits));
    return otherwise;
}

}  // namespace core
