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

/// What scenes need to know about a component's class, besides its fields.
struct ComponentClass;
template <class T>
const ComponentClass& ClassOf();

struct TypeInfo {
    std::string Name;
    std::type_index Type;
    std::shared_ptr<void> (*Make)();  // makes a new object; only for records
    void (*Visit)(void* object, Visitor& visit);
    const ComponentClass* Class;  // only for components
    bool IsForPackages = false;   // whether downloaded packages may use the type, too
};

/// The classes that files and logs name.
class TypeRegistry {
public:
    /// Adds classes under their own names. Each module does so in `RegisterTypes()`. Throws if a name is
    /// taken.
    template <class... T>
    void Add() {
        (Add<T>(ShortName(typeid(T))), ...);
    }

    /// Adds a class under another name: for names that are taken, and for class templates.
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

    // ---- What a downloaded package may use. Modules allow this in `RegisterTypes()`, and only for types and
    // templates that can do no harm, wherever and however often a package uses them.

    template <class... T>
    void AllowInPackages() {
        (Allow(typeid(T)), ...);
    }
    /// Templates of the game that a package's templates may start from. The package may also change what they
    /// contain.
    void AllowInPackages(std::initializer_list<std::string_view> templates) {
        _templatesForPackages.insert(templates.begin(), templates.end());
    }
    const std::set<std::string, std::less<>>& TemplatesForPackages() const { return _templatesForPackages; }

    const TypeInfo* Find(std::string_view name) const;
    const TypeInfo* Find(std::type_index type) const;
    /// The registered name of a type. For other types, the name that the compiler gives them.
    std::string NameOf(std::type_index type) const;
    std::vector<const TypeInfo*> All() const;
    std::vector<std::string> ComponentNames() const;

private:
    void Insert(TypeInfo info);
    void Allow(std::type_index type);

    std::unordered_map<std::string, std::unique_ptr<TypeInfo>> _byName;
    std::unordered_map<std::type_index, TypeInfo*> _byType;
    std::set<std::string, std::less<>> _templatesForPackages;
};

TypeRegistry& Types();

}  // namespace engine
