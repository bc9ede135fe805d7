#include "core/data/Version.h"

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

}  // namespace core
