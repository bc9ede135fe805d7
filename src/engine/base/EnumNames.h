#pragma once

#include <array>
#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

/// A line beside an enum says how files, logs and servers write its members. Either as the code does, or with
/// a small first letter:
///   engine::AsWritten Names(SoundType);
///   engine::InCamelCase Names(PromoForm);
/// Or by a table, if the words differ or a value is 64 or more:
///   constexpr auto Names(HttpMethod) { return std::array{Named{HttpMethod::Get, "GET"}, ...}; }
/// Without a table, a renamed member gets a new name in all data, too.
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

/// Whether an enum consists of flags. Such an enum has this line beside its names:
///   constexpr bool AreFlags(E) { return true; }
template <class E>
inline constexpr bool IsFlagsEnum = requires(E e) {
    AreFlags(e);
};

namespace detail {

/// Lets the compiler write the names of enum members. Its text for this function contains, for example,
/// `V = {ui::Move::Left, (ui::Move)1, …}`; Clang writes <…>. A value without a name appears as a number.
template <auto... V>
std::string_view WrittenValues() {
    return __PRETTY_FUNCTION__;
}
template <class E, int... I>
std::string_view WrittenValuesOf(std::integer_sequence<int, I...>) {
    return WrittenValues<static_cast<E>(I)...>();
}
std::vector<Named<int>> ReadMembers(std::string_view written, bool isCamelCase);
bool Means(std::string_view text, std::string_view name, long long value);

}  // namespace detail

/// All members of an enum that have a name.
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

/// The name of an enum's member. Empty if it has none.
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

/// The member that people mean: "hard", "HARD", or its number.
template <HasNames E>
std::optional<E> TryParseToEnum(std::string_view text) {
    for (const auto& row : NamesOf<E>()) {
        if (detail::Means(text, row.Name, static_cast<long long>(row.Value))) return row.Value;
    }
    return std::nullopt;
}

}  // namespace engine
