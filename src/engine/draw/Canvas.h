#pragma once

#include "engine/scene/Node.h"

#include <optional>

namespace engine {

/// A part of the interface that may have its own place in the order of drawing. With an `Order`, the node and
/// all below it are sorted by that number; parts without one count as 0, and equal numbers stay in the order
/// of the tree. Clips and masks above the node then don't apply. If the canvas is disabled, all of this is
/// neither drawn nor touched.
class Canvas final : public Component {
public:
    void Fields(Visitor& visit);

    std::optional<int> Order;
    /// If true, clips and masks above the node don't apply to it, but it keeps its place in the order of
    /// drawing. So confetti can fly further than the list in which it starts.
    bool IsFree = false;
};

}  // namespace engine
