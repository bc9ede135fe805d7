#pragma once

#include "engine/base/Guarded.h"
#include "engine/input/PointerEvents.h"
#include "engine/scene/Node.h"

#include <vector>

namespace engine {

template <class Taker>
bool IsOn(const Taker& taker) {
    const auto* component = dynamic_cast<const Component*>(&taker);
    return component && component->Effective();
}

/// The nearest node, from `node` upwards, with an active component that takes this kind of event. None if
/// there is no such node.
template <class Taker>
Node* Nearest(Node* node) {
    for (; node; node = node->Parent()) {
        for (const Taker* taker : node->All<Taker>()) {
            if (IsOn(*taker)) return node;
        }
    }
    return nullptr;
}

/// Calls all components of the node that take this event. If `Also` is given, only those that take that kind
/// of event, too. Each component may destroy or switch off the others, or the node.
template <class Also = Component, class Taker>
void Notify(Node* node, void (Taker::*call)(PointerEvent&), PointerEvent& event) {
    if (!node) return;
    std::vector<Ref<Taker>> takers;
    for (Taker* taker : node->All<Taker>()) {
        if (dynamic_cast<Also*>(taker)) takers.emplace_back(*taker);
    }
    for (const Ref<Taker>& each : takers) {
        Taker* taker = each.Get();
        if (taker && IsOn(*taker)) Guarded("pointer event", [&] { (taker->*call)(event); });
    }
}

}  // namespace engine
