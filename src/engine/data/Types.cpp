#include "engine/data/Types.h"

#include "engine/base/ClassName.h"
#include "engine/base/Singletons.h"

#include <algorithm>
#include <stdexcept>

namespace engine {

TypeRegistry& Types() {
    return Singleton<TypeRegistry>();
}

void TypeRegistry::Insert(TypeInfo info) {
    auto& place = _byName[info.Name];
    if (place) throw std::logic_error("type name given twice: " + info.Name);
    place = std::make_unique<TypeInfo>(std::move(info));
    _byType.emplace(place->Type, place.get());
}

void TypeRegistry::Allow(std::type_index type) {
    _byType.at(type)->IsForPackages = true;
}

const TypeInfo* TypeRegistry::Find(std::string_view name) const {
    const auto at = _byName.find(std::string(name));
    return at == _byName.end() ? nullptr : at->second.get();
}

const TypeInfo* TypeRegistry::Find(std::type_index type) const {
    const auto at = _byType.find(type);
    return at == _byType.end() ? nullptr : at->second;
}

std::string TypeRegistry::NameOf(std::type_index type) const {
    if (const TypeInfo* info = Find(type)) return info->Name;
    return ClassName(type);
}

std::vector<const TypeInfo*> TypeRegistry::All() const {
    std::vector<const TypeInfo*> all;
    for (const auto& [name, info] : _byName) all.push_back(info.get());
    std::ranges::sort(all, [](auto* a, auto* b) { return a->Name < b->Name; });
    return all;
}

std::vector<std::string> TypeRegistry::ComponentNames() const {
    std::vector<std::string> names;
    for (const TypeInfo* type : All()) {
        if (type->Class) names.push_back(type->Name);
    }
    return names;
}

}  // namespace engine
