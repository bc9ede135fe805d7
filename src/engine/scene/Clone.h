#pragma once

#include "engine/scene/Node.h"

#include <functional>

namespace engine {

/// Copies a tree of nodes: their places, switches and the fields that files may set. References inside the
/// tree lead to the copies. Subscriptions, tweens and all other state aren't copied. The copy isn't in the
/// scene yet.
std::unique_ptr<Node> CopyTree(const Node& original);

/// Copies a node into the scene. The hooks of the copy run inside the call. Without a parent, the copy goes
/// to the top of the current scene.
Node& Clone(const Node& original, Node* parent = nullptr);
template <class T>
requires std::is_base_of_v<Component, T> T& Clone(const T& original, Node* parent = nullptr) {
    return *Clone(original.GetNode(), parent).template Get<T>();
}

/// Visits the fields that files may set in a component.
void VisitFields(const Component& component, Visitor& visit);

/// Calls the function for each value of this kind in a field, also inside lists and records.
void ForEachOf(ValueKind kind,
    const ValueType& type,
    void* field,
    const std::function<void(const ValueType&, void*)>& function);

}  // namespace engine
