#pragma once

#include "engine/draw/MeshView.h"
#include "gameplay/render/ShapeMesh.h"

#include <vector>

namespace gameplay {

struct LineModel {
    engine::Vec2 From, To;
    engine::Color Color;
};

/// Draws the guide lines, which show where each arrow would go. All of them appear and vanish together.
class LineRendererView final : public engine::Component {
public:
    using Needs = engine::With<engine::MeshView>;

    /// Later lines lie over earlier ones.
    void SetLines(std::vector<LineModel> lines, float width, bool fadesIn);
    void Clear() { SetLines({}, 0, false); }
    int Count() const { return static_cast<int>(_lines.size()); }

    void OnCreate() override;

private:
    void Build(float alpha);

    std::vector<LineModel> _lines;
    float _width = 0;
    std::shared_ptr<engine::Mesh> _mesh = std::make_shared<engine::Mesh>();
};

}  // namespace gameplay
