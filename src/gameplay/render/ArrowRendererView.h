#pragma once

#include "engine/draw/MeshView.h"
#include "gameplay/render/ArrowModel.h"
#include "gameplay/render/ShapeMesh.h"

#include <memory>

namespace gameplay {

/// Draws all arrows of a board as one mesh, and updates it after each frame's changes.
class ArrowRendererView final : public engine::Component {
public:
    using Needs = engine::With<engine::MeshView>;
    void Fields(engine::Visitor& visit);

    /// Adds an arrow. The caller may change its model later, and then sets the model's `IsDirty`.
    void AddArrow(std::shared_ptr<ArrowModel> model);
    float LineWidth() const { return _lineWidth; }
    /// The distance from the last point of the path to the tip of the head.
    float HeadStandOut() const;
    /// The least half height, in dots, of the picture that the win screen shows of the board. A very small
    /// board gets more air around it, or its arrows would be huge.
    float MinWinPreviewSize() const { return _minWinPreviewSize; }

    void OnCreate() override;
    void OnLate(float) override;
    void OnFields() override { MakeShapes(); }
    /// Rebuilds the changed arrows. Called by `OnLate`, and by benchmarks.
    void Rebuild();

private:
    void MakeShapes();
    void Build(const ArrowModel& arrow, ShapePen& pen);

    float _lineWidth = 0.08f;
    float _headWidth = 0.16f;
    float _headLength = 0.22f;  // the head's length, from base to tip
    // The place of the head's base, from the path's end; negative: inside the line.
    float _headOffset = -0.05f;
    float _headCornerRadius = 0.03f;
    float _minWinPreviewSize = 5;

    Shape _cap, _corner, _head;
    std::vector<std::shared_ptr<ArrowModel>> _arrows;
    ShapeMesh _mesh;
    // The points of the arrow that is being drawn. Their memory is reused for the next arrow.
    std::vector<engine::Vec2> _points;
};

}  // namespace gameplay
