#pragma once

#include <cstddef>
#include <string_view>

namespace core {

namespace detail {
template <class T>
constexpr std::string_view NameOfType() {
    const std::string_view text = __PRETTY_FUNCTION__;  // "... [with T = gameplay::GameBoard; ..."
    const std::size_t begin = text.find("T = ") + 4;
    return text.substr(begin, text.find_first_of(";]", begin) - begin);
}
template <class T>
inline constexpr std::string_view TypeName = NameOfType<T>();
}  // namespace detail

/// Identifies the type of a service: an interface or a class. A forward declaration is enough to look a
/// service up.
class TypeKey {
public:
    template <class T>
    static constexpr TypeKey Of() {
        return TypeKey(&detail::TypeName<T>);
    }
    constexpr std::string_view FullName() const { return *_name; }
    friend constexpr bool operator==(TypeKey, TypeKey) = default;

private:
    constexpr explicit TypeKey(const std::string_view* name) : _name(name) {}
    const std::string_view* _name;  // compared by address, because two types may have the same name
};

}  // namespace core
