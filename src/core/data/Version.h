#pragma once

#include <array>
#include <compare>
#include <optional>
#include <string_view>

namespace core {

/// A version such as 1.4 or 2.1.8. A missing part counts as lower than 0: 1.4 < 1.4.0.
class Version {
public:
    constexpr Version(int major, int minor, int build = -1, int revision = -1)
        : _parts{major, minor, build, revision} {}
    /// Reads two to four whole numbers with dots between them. None for any other text.
    static std::optional<Version> Parse(std::string_view text);

    constexpr int Major() const { return _parts[0]; }
    constexpr int Minor() const { return _parts[1]; }
    constexpr int Build() const { return _parts[2]; }
    constexpr auto operator<=>(const Version&) const = default;

private:
    std::array<int, 4> _parts;
};

/// Compares versions of any length. Returns 1 if the second is higher, -1 if the first is, and 0 if they are
/// equal. Missing parts count as 0. A part that isn't a number is lower than all numbers and ends the
/// comparison, so an empty version is the lowest.
int CompareVersions(std::string_view first, std::string_view second);

}  // namespace core
