#pragma once

#include <array>
#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

/// Beside an enum stands how data calls its members: as the code does, or with a small first letter,
///   engine::AsWritten Names(SoundType);
///   engine::InCamelCase Names(PromoForm);
/// or by a table, where the words differ or a value is 64 or more:
///   constexpr auto Names(HttpMethod) { return std::array{Named{HttpMethod::Get, "GET"}, ...}; }
/// So who renames a member renames it for templates, logs and servers, too.
struct AsWritten;
struct InCamelCase;

template <class E>
struct Named {
    E Value;
    std::string_view Name;
};
template <class E>
Named(E, const char*) -> Named<E>;

template <class E>
concept HasNames = std::is_enum_v<E> && requires {
    typename std::type_identity_t<decltype(Names(E{}))>;
};

/// Flags say so beside their table of names: constexpr bool AreFlags(E) { return true; }
template <class E>
inline constexpr bool IsFlagsEnum = requires(E e) {
    AreFlags(e);
};

namespace detail {

/// "… V = {ui::Move::Left, (ui::Move)1, …}": a value without a name comes as a number.
template <auto... V>
std::string_view WrittenValues() {
    return __PRETTY_FUNCTION__;
}
template <class E, int... I>
std::string_view WrittenValuesOf(std::integer_sequence<int, I...>) {
    return WrittenValues<static_cast<E>(I)...>();
}
std::vector<Named<int>> ReadMembers(std::string_view written, bool isCamelCase);

}  // namespace detail

/// All members that have a name.
template <HasNames E>
decltype(auto) NamesOf() {
    using How = decltype(Names(E{}));
    if constexpr (std::is_same_v<How, AsWritten> || std::is_same_v<How, InCamelCase>) {
        static const auto members = [] {
            const std::string_view written =
                detail::WrittenValuesOf<E>(std::make_integer_sequence<int, 64>());
            std::vector<Named<E>> typed;
            for (const auto& [value, name] : detail::ReadMembers(written, std::is_same_v<How, InCamelCase>))
                typed.push_back({static_cast<E>(value), name});
            return typed;
        }();
        return (members);
    } else {
        return Names(E{});
    }
}

/// Empty for a value that the table doesn't hold.
template <HasNames E>
std::string_view NameOf(E value) {
    for (const auto& row : NamesOf<E>()) {
        if (row.Value == value) return row.Name;
    }
    return {};
}

template <HasNames E>
std::optional<E> FromName(std::string_view name) {
    for (const auto& row : NamesOf<E>()) {
        if (row.Name == name) return row.Value;
    }
    return std::nullopt;
}

}  // namespace engine
