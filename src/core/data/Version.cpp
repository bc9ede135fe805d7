#include "core/data/Version.h"

#include "engine/data/ValueText.h"

#include <charconv>

namespace core {

std::optional<Version> Version::Parse(std::string_view text) {
    Version version(-1, -1);
    const char* at = text.data();
    const char* end = at + text.size();
    for (int& part : version._parts) {
        const auto [next, error] = std::from_chars(at, end, part);
        if (error != std::errc() || part < 0) return std::nullopt;
        if (next == end) return version.Minor() >= 0 ? std::optional(version) : std::nullopt;
        if (*next != '.') return std::nullopt;
        at = next + 1;
    }
    return std::nullopt;
}

int CompareVersions(std::string_view first, std::string_view second) {
    if (first.empty() || second.empty()) return second.empty() ? (first.empty() ? 0 : -1) : 1;
    const auto takePart = [](std::string_view& version) {
        const std::size_t dot = version.find('.');
        const std::string_view part = engine::Trim(version.substr(0, dot));
        version = dot == version.npos ? "0" : version.substr(dot + 1);
        std::int64_t number = 0;
        return engine::ParseWhole(part, number) ? std::optional(number) : std::nullopt;
    };
    for (bool isLast = false; !isLast;) {
        isLast = first.find('.') == first.npos && second.find('.') == second.npos;
        // A part of a version that isn't a number is lower than all numbers.
        const auto one = takePart(first), other = takePart(second);
        if (one != other) return other > one ? 1 : -1;
        if (!one) return 0;
    }
    return 0;
}

}  // namespace core
