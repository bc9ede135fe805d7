#pragma once

#include "engine/scene/Node.h"

#include <optional>

namespace engine {

class Batch;

/// Anything that cameras draw: graphics of the interface, meshes, particles.
class Visual : public Component {
public:
    /// Adds the triangles of the visual to the batch, which already knows the node's place.
    virtual void DrawInto(Batch& batch) = 0;
    virtual bool IsDrawn() const { return true; }  // false for areas that only take touches
    /// The visual's own place in the order of drawing, if it has one.
    virtual std::optional<int> OwnOrder() const { return std::nullopt; }
};

}  // namespace engine
