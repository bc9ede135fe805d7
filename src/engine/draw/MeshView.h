#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Visual.h"

#include <memory>

namespace engine {

/// Draws a mesh at its node.
class MeshView final : public Visual {
public:
    void Fields(Visitor& visit);

    std::shared_ptr<const engine::Mesh> Mesh;
    std::shared_ptr<const engine::Material> Material;  // none to draw plain colors
    Color Tint;                                        // multiplied with the colors of the mesh
    std::optional<int> Order;

    void DrawInto(Batch& batch) override;
    std::optional<int> OwnOrder() const override { return Order; }
};

}  // namespace engine
