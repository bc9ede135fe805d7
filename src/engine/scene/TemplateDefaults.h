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
        Elements;                          // the component, and the element that speaks of it
    std::set<const Component*> Inherited;  // from the template that this one starts from

    bool IsNew(const Component& component) const { return !Inherited.contains(&component); }
    bool Says(const Component& component, std::string_view field) const;
};

/// Fills in what a template leaves unsaid. It runs once for each node in each file that speaks of it, when
/// all of the node's components are there. Nodes that are made in code aren't touched.
using TemplateDefault = std::function<void(Node&, const Told&)>;
void AddTemplateDefault(TemplateDefault fill);

/// The cost of a component that may need far more work than a node or a plain picture. Those cost 1, and a
/// template may cost 20,000 in all.
using TemplateWeight = std::function<std::size_t(const Component&)>;
void AddTemplateWeight(std::type_index type, TemplateWeight weight);
template <class T>
void AddTemplateWeight(std::size_t (*weight)(const T&)) {
    AddTemplateWeight(
        typeid(T), [weight](const Component& component) { return weight(static_cast<const T&>(component)); });
}

}  // namespace engine
