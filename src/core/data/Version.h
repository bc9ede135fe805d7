#pragma once

#include <array>
#include <compare>
#include <optional>
#include <string_view>

namespace core {

/// A dotted version such as 1.4 or 2.1.8. A part that isn't written counts as lower than 0: 1.4 < 1.4.0.
class Version {
public:
    constexpr Version(int major, int minor, int build = -1, int revision = -1)
        : _parts{major, minor, build, revision} {}
    /// Two to four whole numbers; none for anything else.
    static std::optional<Version> Parse(std::string_view text);

    constexpr int Major() const { return _parts[0]; }
    constexpr int Minor() const { return _parts[1]; }
    constexpr int Build() const { return _parts[2]; }
    constexpr auto operator<=>(const Version&) const = default;

private:
    std::array<int, 4> _parts;
};

/// For versions of any length, in which a part that isn't written counts as 0 and no version as the lowest.
/// 1 when the second is higher, -1 when the first is, 0 for equal ones. The first part that is no number
/// decides.
int CompareVersions(std::string_view first, std::string_view second);

}  // namespace core
