#pragma once

#include "engine/data/Fields.h"

#include <cstddef>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

/// A text that names something in other files. Its type tells the content check what must be there under
/// that name.
template <class Thing>
class Key : public std::string {
public:
    Key() = default;
    Key(std::string name) : std::string(std::move(name)) {}
};
using TextKey = Key<struct Texts>;    // in assets/texts, or in a package's own
using ColorKey = Key<struct Colors>;  // in assets/themes, or in a package's own

/// Code writes `"common_ok"_text` and `"card"_color`, so that the content check finds these, too.
template <class Thing>
struct KeyInCode {
    std::string_view Name;

    constexpr operator std::string_view() const { return Name; }
    operator Key<Thing>() const { return std::string(Name); }
};

template <class Thing>
struct ValueTypeOf<Key<Thing>> {
    static_assert(std::is_standard_layout_v<Key<Thing>>);  // its address is that of its text
    static const ValueType& Get() {
        static const TextValue type;
        return type;
    }
};

/// All keys that files give to fields, with their places, from the moment when somebody asks for this
/// service.
struct KeysRead {
    struct Row {
        const ValueType& Type;  // of the field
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
