#pragma once

#include "engine/base/ClassName.h"
#include "engine/data/Fields.h"

#include <functional>
#include <initializer_list>
#include <memory>
#include <set>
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

struct TypeInfo {
    std::string Name;
    std::type_index Type;
    std::shared_ptr<void> (*Make)();  // records
    void (*Visit)(void* object, Visitor& visit);
    const ComponentClass* Class;  // components
    bool IsForPackages = false;   // else only what ships with the game may bring it
};

/// The classes that templates, records and logs call by name.
class TypeRegistry {
public:
    /// Each module adds its own in RegisterTypes(), under the names of the classes. A name given twice
    /// throws.
    template <class... T>
    void Add() {
        (Add<T>(ShortName(typeid(T))), ...);
    }

    /// For a class whose name another module has taken, and for templates.
    template <class T>
    void Add(std::string_view name) {
        TypeInfo info{std::string(name),
            typeid(T),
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

    // ---- What a downloaded package may bring. A module allows it by name, in RegisterTypes() as well: only
    // what can do no harm wherever it stands, alone or a thousand times.

    template <class... T>
    void AllowInPackages() {
        (Allow(typeid(T)), ...);
    }
    /// Templates of the game from which those of packages may start. What such a one has already, the package
    /// may also change.
    void AllowInPackages(std::initializer_list<std::string_view> templates) {
        _templatesForPackages.insert(templates.begin(), templates.end());
    }
    const std::set<std::string, std::less<>>& TemplatesForPackages() const { return _templatesForPackages; }

    const TypeInfo* Find(std::string_view name) const;
    const TypeInfo* Find(std::type_index type) const;
    /// The registered name, or the compiler's own one.
    std::string NameOf(std::type_index type) const;
    std::vector<const TypeInfo*> All() const;

private:
    void Insert(TypeInfo info);
    void Allow(std::type_index type);

    std::unordered_map<std::string, std::unique_ptr<TypeInfo>> _byName;
    std::unordered_map<std::type_index, TypeInfo*> _byType;
    std::set<std::string, std::less<>> _templatesForPackages;
};

TypeRegistry& Types();

}  // namespace engine
