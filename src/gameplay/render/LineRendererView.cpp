#include "gameplay/render/LineRendererView.h"

#include "engine/tween/Tween.h"

#include <utility>

namespace gameplay {

void LineRendererView::OnCreate() {
    _mesh->IsSmooth = true;
    Get<engine::MeshView>()->Mesh = _mesh;
}

void LineRendererView::SetLines(std::vector<LineModel> lines, float width, bool fadesIn) {
    engine::KillTagged(this);
    _lines = std::move(lines);
    _width = width;
    Build(fadesIn ? 0 : 1);
    if (fadesIn) engine::Value(*this, 0.0f, 1.0f, 0.1f, [this](float alpha) { Build(alpha); }).Tag(this);
}

void LineRendererView::Build(float alpha) {
    _mesh->Clear();
    ShapePen pen(*_mesh);
    for (const LineModel& line : _lines) {
        const engine::Vec2 way = line.To - line.From;
        if (way == engine::Vec2{}) continue;
        const float half = _width / 2;
        const engine::Vec2 side = engine::Vec2{-way.Y, way.X} / way.Length() * half;
        pen.AddLine(line.From, line.To, side, half, line.Color.WithAlpha(alpha).ToBytes());
    }
    _mesh->Changed();
}

}  // namespace gameplay
