#pragma once

#include <array>
#include <cstddef>
#include <optional>
#include <string_view>
#include <type_traits>

namespace engine {

/// One row of an enum's table of names. Beside the enum stands
///   constexpr auto Names(PrizeKind) { return std::array{Named{PrizeKind::Hint, "hint"}, ...}; }
template <class E>
struct Named {
    E Value;
    std::string_view Name;
};
template <class E>
Named(E, const char*) -> Named<E>;

template <class E>
concept HasNames = std::is_enum_v<E> && requires(E e) {
    Names(e);
};

/// Flags say so beside their table of names: constexpr bool AreFlags(E) { return true; }
template <class E>
inline constexpr bool IsFlagsEnum = requires(E e) {
    AreFlags(e);
};

/// Empty for a value that the table doesn't hold.
template <HasNames E>
constexpr std::string_view NameOf(E value) {
    for (const auto& row : Names(E{})) {
        if (row.Value == value) return row.Name;
    }
    return {};
}

template <HasNames E>
constexpr std::optional<E> FromName(std::string_view name) {
    for (const auto& row : Names(E{})) {
        if (row.Name == name) return row.Value;
    }
    return std::nullopt;
}

}  // namespace engine
