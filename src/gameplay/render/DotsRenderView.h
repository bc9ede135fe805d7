#pragma once

#include "engine/draw/MeshView.h"
#include "gameplay/render/ShapeMesh.h"

#include <vector>

namespace gameplay {

/// A dot of the field, as it is drawn.
struct DotModel {
    engine::Vec2 Position;
    float Radius = 0;
    bool IsEnabled = false;
};

/// Draws the dots of a board as one mesh, in the color of its MeshView. Dots from which an arrow has left
/// stay as a trace.
class DotsRenderView final : public engine::Component {
public:
    using Needs = engine::With<engine::MeshView>;

    /// Replaces all dots.
    void SetDots(std::vector<DotModel> dots);
    const std::vector<DotModel>& Dots() const { return _dots; }
    void SetEnabled(std::size_t dot, bool isEnabled);
    void SetRadius(std::size_t dot, float radius);
    /// The middle of the lower edge of all dots, in world coordinates.
    engine::Vec2 GetLowestPartOfMesh() const;

    void OnCreate() override;
    void OnLate(float) override;

private:
    std::vector<DotModel> _dots;
    std::vector<bool> _areDirty;
    bool _isDirty = false;
    Shape _disc = Shape::Disc({-1, -1}, {1, 1});
    ShapeMesh _mesh;
};

}  // namespace gameplay
