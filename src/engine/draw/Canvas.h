#pragma once

#include "engine/scene/Node.h"

#include <optional>

namespace engine {

/// A part of the interface that may have its own place in the drawing order. With an `Order` its whole
/// subtree leaves its place in the tree and the clips and masks above it, and is sorted by that number among
/// all others; equal numbers keep the tree's order and everything without one counts as 0.
/// While disabled, its subtree is neither drawn nor touched.
class Canvas final : public Component {
public:
    void Fields(Visitor& visit);

    std::optional<int> Order;
};

}  // namespace engine
