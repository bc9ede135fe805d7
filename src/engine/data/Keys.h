#pragma once

#include "engine/data/Fields.h"

#include <cstddef>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

struct ComponentClass;

/// The name of something that is defined in another file, such as a text. `Thing` is the kind of that thing,
/// so that the content check can look for it.
template <class Thing>
class Key : public std::string {
public:
    Key() = default;
    Key(std::string name) : std::string(std::move(name)) {}
};
using TextKey = Key<struct Texts>;     // the key of a text in `assets/texts` or in the package
using ColorKey = Key<struct Colors>;   // the key of a color in `assets/themes` or in the package
using ClassKey = Key<ComponentClass>;  // the name of a component, as templates write it

/// A key in C++ code: `"common_ok"_text`, `"card"_color`. The content check finds keys in this form.
template <class Thing>
struct KeyInCode {
    std::string_view Name;

    constexpr operator std::string_view() const { return Name; }
    operator Key<Thing>() const { return std::string(Name); }
};

template <class Thing>
struct ValueTypeOf<Key<Thing>> {
    static_assert(std::is_standard_layout_v<Key<Thing>>);  // so a key has the same address as its text
    static const ValueType& Get() {
        static const TextValue type;
        return type;
    }
};

/// All keys and names of assets that were read from files, with file and line. They are collected only after
/// the first use of this object.
struct KeysRead {
    struct Row {
        const ValueType& Type;  // the type of the field that holds the key
        std::string File;
        int Line;
        std::string Name;
    };
    std::vector<Row> All;

    template <class K>
    std::vector<Row> Of() const {
        std::vector<Row> rows;
        for (const Row& row : All) {
            if (&row.Type == &TypeOfValue<K>()) rows.push_back(row);
        }
        return rows;
    }
};

}  // namespace engine

constexpr engine::KeyInCode<engine::Texts> operator""_text(const char* name, std::size_t length) {
    return {{name, length}};
}
constexpr engine::KeyInCode<engine::Colors> operator""_color(const char* name, std::size_t length) {
    return {{name, length}};
}
