#pragma once

#include "engine/scene/Node.h"

#include <functional>

namespace engine {

/// A copy that belongs to no tree yet: declared fields, places and switches, with references that lead
/// inside the copied tree pointing into the copy. Subscriptions, tweens and undeclared state stay behind.
std::unique_ptr<Node> CopyTree(const Node& original);

/// Copies a live node; its hooks run before this returns. No parent: the current scene's top.
Node& Clone(const Node& original, Node* parent = nullptr);
template <class T>
requires std::is_base_of_v<Component, T> T& Clone(const T& original, Node* parent = nullptr) {
    return *Clone(original.GetNode(), parent).template Get<T>();
}

/// The component class's declared fields of any component.
void VisitFields(const Component& component, Visitor& visit);

/// Calls the function for each value of that kind in a field, also inside lists and records.
void ForEachOf(ValueKind kind,
    const ValueType& type,
    void* field,
    const std::function<void(const ValueType&, void*)>& function);

}  // namespace engine
