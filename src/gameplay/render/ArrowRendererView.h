#pragma once

#include "engine/draw/MeshView.h"
#include "gameplay/render/ArrowModel.h"
#include "gameplay/render/ShapeMesh.h"

#include <memory>

namespace gameplay {

/// Draws all arrows of a board as one mesh, which is brought up to date after each frame's changes.
class ArrowRendererView final : public engine::Component {
public:
    using Needs = engine::With<engine::MeshView>;
    void Fields(engine::Visitor& visit);

    /// The caller keeps it, too, and marks it dirty.
    void AddArrow(std::shared_ptr<ArrowModel> model);
    float LineWidth() const { return _lineWidth; }
    /// How far the head's tip stands out before the last point of the path.
    float HeadStandOut() const;

    void OnCreate() override;
    void OnLate(float) override;
    void OnFields() override { MakeShapes(); }
    /// Builds what changed; OnLate does it, and benches.
    void Rebuild();

private:
    void MakeShapes();
    void Build(const ArrowModel& arrow, ShapePen& pen);

    float _lineWidth = 0.08f;
    float _headWidth = 0.16f;
    float _headLength = 0.22f;   // from base to tip
    float _headOffset = -0.05f;  // of the base from the path's end; negative: inside the line
    float _headCornerRadius = 0.03f;

    Shape _cap, _corner, _head;
    std::vector<std::shared_ptr<ArrowModel>> _arrows;
    ShapeMesh _mesh;
    std::vector<engine::Vec2> _points;  // reused
};

}  // namespace gameplay
