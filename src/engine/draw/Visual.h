#pragma once

#include "engine/scene/Node.h"

#include <optional>
#include <vector>

namespace engine {

class Batch;
class ShapeMask;

/// Anything that cameras see: graphics of the interface, meshes, particles.
class Visual : public Component {
public:
    /// Adds its triangles. The batch knows already where in the tree it stands.
    virtual void DrawInto(Batch& batch) = 0;
    virtual bool IsDrawn() const { return true; }  // touch areas aren't
    /// Its own place in the drawing order, if it has one.
    virtual std::optional<int> OwnOrder() const { return std::nullopt; }
};

}  // namespace engine
