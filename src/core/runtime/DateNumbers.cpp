#include "core/runtime/DateNumbers.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/data/ValueText.h"

#include <stdexcept>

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
    engine::Log().Info("[core] Can't create DateTime from " + std::to_string(digits) + ": it is no date");
    return otherwise;
}

namespace {
const engine::Date FileTimeStart = engine::Date::Of(1601, 1, 1, 0, 0, 0, engine::DateKind::Utc);
}

std::string ToFileTimeUtcString(engine::Date date) {
    if (date.Kind() == engine::DateKind::Local) date = engine::Clock().ToUtc(date);
    if (date < FileTimeStart) throw std::out_of_range("Not a valid Win32 FileTime.");
    return std::to_string((date - FileTimeStart).Ticks);
}

std::string ToFileTimeString(engine::Date date) {
    return ToFileTimeUtcString(
        date.Kind() == engine::DateKind::Utc ? date : date.As(engine::DateKind::Local));
}

engine::Date GetDateTimeFromFileUtc(std::string_view text, engine::Date otherwise) {
    if (text.empty()) return otherwise;
    std::int64_t steps = 0;
    (void)engine::ParseWhole(engine::Trim(text), steps);
    if (steps >= 0 && steps <= engine::Date::MaxTicks - FileTimeStart.Ticks()) {
        return FileTimeStart + engine::Duration{steps};
    }
    engine::Log().Error(
        "DateTime parsing error! Value: " + std::string(text) + " Error: Not a valid Win32 FileTime.");
    return otherwise;
}

engine::Date FromFileTimeString(std::string_view text, engine::Date otherwise) {
    if (text.empty()) return otherwise;
    const engine::Date never;
    const engine::Date date = GetDateTimeFromFileUtc(text, never);
    return date == never ? otherwise : engine::Clock().ToLocal(date);
}

}  // namespace core
