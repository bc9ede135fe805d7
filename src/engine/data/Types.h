#pragma once

#include "engine/base/ClassName.h"
#include "engine/data/Fields.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

namespace engine {

/// What scenes know of a component's class beyond its fields.
struct ComponentClass;
template <class T>
const ComponentClass& ClassOf();

/// Where a type may be written: anywhere, or only in what ships with the game.
enum class Only { Anywhere, BuiltIn };

struct TypeInfo {
    std::string Name;
    std::type_index Type;
    Only Limit;
    std::shared_ptr<void> (*Make)();  // records
    void (*Visit)(void* object, Visitor& visit);
    const ComponentClass* Class;  // components
};

/// The classes that templates, records and logs call by name.
class TypeRegistry {
public:
    /// Each module adds its own in RegisterTypes(), under the names of the classes. A name given twice
    /// throws.
    template <class... T>
    void Add(Only limit = Only::Anywhere) {
        (Add<T>(ShortName(typeid(T)), limit), ...);
    }

    /// For a class whose name another module has taken, and for templates.
    template <class T>
    void Add(std::string_view name, Only limit = Only::Anywhere) {
        TypeInfo info{std::string(name),
            typeid(T),
            limit,
            nullptr,
            [](void* object, Visitor& visit) { static_cast<T*>(object)->Fields(visit); },
            nullptr};
        if constexpr (std::is_base_of_v<Component, T>) {
            info.Class = &ClassOf<T>();
        } else {
            info.Make = [] { return std::static_pointer_cast<void>(std::make_shared<T>()); };
        }
        Insert(std::move(info));
    }

    const TypeInfo* Find(std::string_view name) const;
    const TypeInfo* Find(std::type_index type) const;
    /// The registered name, or the compiler's own one.
    std::string NameOf(std::type_index type) const;
    std::vector<const TypeInfo*> All() const;

private:
    void Insert(TypeInfo info);

    std::unordered_map<std::string, std::unique_ptr<TypeInfo>> _byName;
    std::unordered_map<std::type_index, const TypeInfo*> _byType;
};

TypeRegistry& Types();

}  // namespace engine
