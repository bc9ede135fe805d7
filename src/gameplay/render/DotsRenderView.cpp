#include "gameplay/render/DotsRenderView.h"

namespace gameplay {

void DotsRenderView::SetDots(std::vector<DotModel> dots) {
    _dots = std::move(dots);
    _areDirty.assign(_dots.size(), true);
    _isDirty = true;
}

void DotsRenderView::SetEnabled(std::size_t dot, bool isEnabled) {
    if (_dots[dot].IsEnabled == isEnabled) return;
    _dots[dot].IsEnabled = isEnabled;
    _isDirty = _areDirty[dot] = true;
}

void DotsRenderView::SetRadius(std::size_t dot, float radius) {
    if (_dots[dot].Radius == radius) return;
    _dots[dot].Radius = radius;
    _isDirty = _areDirty[dot] = true;
}

engine::Vec2 DotsRenderView::GetLowestPartOfMesh() const {
    const engine::Box bounds = _mesh.Mesh()->Bounds();
    return GetNode().ToWorld({bounds.Center().X, bounds.Min().Y});
}

void DotsRenderView::OnCreate() {
    Get<engine::MeshView>()->Mesh = _mesh.Mesh();
}

void DotsRenderView::OnLate(float) {
    if (!std::exchange(_isDirty, false)) return;
    const std::uint32_t color = engine::Color::White().ToBytes();
    _mesh.Update(
        _dots.size(),
        [this](std::size_t i) { return _areDirty[i]; },
        [this, color](std::size_t i, ShapePen& pen) {
            const DotModel& dot = _dots[i];
            if (dot.IsEnabled && dot.Radius > 0) pen.Add(_disc, dot.Position, {1, 0}, dot.Radius, color);
            _areDirty[i] = false;
        });
}

}  // namespace gameplay
