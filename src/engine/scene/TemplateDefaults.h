#pragma once

#include "engine/scene/Node.h"

#include <cstddef>
#include <functional>
#include <map>
#include <set>
#include <string_view>
#include <typeindex>

namespace engine {

struct XmlElement;

/// What one template file says about a node.
struct Told {
    std::map<const Component*, const XmlElement*>
        Elements;                          // each component with the element that sets its fields
    std::set<const Component*> Inherited;  // components that come from the template that this one starts from

    bool IsNew(const Component& component) const { return !Inherited.contains(&component); }
    bool Says(const Component& component, std::string_view field) const;
};

/// Sets fields that a template doesn't mention. Called for each node, once for each file that mentions the
/// node, when it has all its components. Not called for nodes made in code.
using TemplateDefault = std::function<void(Node&, const Told&)>;
void AddTemplateDefault(TemplateDefault fill);

/// The cost of a component, for types that need far more work than a plain picture. Components of all other
/// types cost 1, and so does a node. A whole template may cost 5,000.
using TemplateWeight = std::function<std::size_t(const Component&)>;
void AddTemplateWeight(std::type_index type, TemplateWeight weight);
template <class T>
void AddTemplateWeight(std::size_t (*weight)(const T&)) {
    AddTemplateWeight(
        typeid(T), [weight](const Component& component) { return weight(static_cast<const T&>(component)); });
}

}  // namespace engine
