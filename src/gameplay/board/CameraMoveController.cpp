#include "gameplay/board/CameraMoveController.h"

#include "engine/base/Clock.h"
#include "engine/run/Frame.h"
#include "engine/tween/Targets.h"

#include <algorithm>
#include <cmath>

namespace gameplay {

using engine::Vec2;

namespace {

constexpr float minMargin = 8;
constexpr float zoomOutPadding = 1;
constexpr double zoomCooldown = 0.05;  // seconds for which a zoom goes on after its last step
constexpr float stopSpeed = 0.01f;

}  // namespace

void CameraMoveController::Fields(CameraMoveController& self, engine::Visitor& visit) {
    visit("camera", self._camera);
    visit("rectTransform", self._rectTransform);
    visit("gestureHandler", self._gestureHandler);
    visit("elasticity", self._elasticity);
    visit("inertiaDamping", self._inertiaDamping);
    visit("zoomInMax", self._zoomInMax);
    visit("zoomOutMax", self._zoomOutMax);
}

void CameraMoveController::OnEnable() {
    GestureHandler& gestures = *_gestureHandler;
    gestures.OnDragDelta.Add(*this, &CameraMoveController::HandleDrag);
    gestures.OnHold.Add(*this, [this](Vec2) { HandleHold(); });
    gestures.OnZoom.Add(*this, &CameraMoveController::HandleZoom);
    gestures.OnZoomFinished.Add(*this, &CameraMoveController::HandleZoomFinished);
    gestures.OnInteractionEnd.Add(*this, &CameraMoveController::HandleInteractionEnd);
}

void CameraMoveController::OnDisable() {
    if (auto* gestures = _gestureHandler.Get()) {
        gestures->OnDragDelta.RemoveAll(*this);
        gestures->OnHold.RemoveAll(*this);
        gestures->OnZoom.RemoveAll(*this);
        gestures->OnZoomFinished.RemoveAll(*this);
        gestures->OnInteractionEnd.RemoveAll(*this);
    }
    Stop();
}

Vec2 CameraMoveController::Place() const {
    return _camera->GetNode().Position().XY();
}

Vec2 CameraMoveController::Limits() const {
    const float half = _camera->HalfHeight;  // the camera's picture is square
    return {std::max(0.0f, _fieldSize.X / 2 + _extraLimit - half),
        std::max(0.0f, _fieldSize.Y / 2 + _extraLimit - half)};
}

void CameraMoveController::SetPlace(Vec2 place) {
    const Vec2 limits = Limits();
    engine::Node& node = _camera->GetNode();
    node.SetPosition({std::clamp(place.X, -limits.X, limits.X),
        std::clamp(place.Y, -limits.Y, limits.Y),
        node.Position().Z});
}

void CameraMoveController::Stop() {
    _isGliding = false;
    _velocity = {};
}

void CameraMoveController::SetFieldLimits(Vec2 fieldSize) {
    _fieldSize = fieldSize;
    _extraLimit = std::max(std::max(fieldSize.X, fieldSize.Y) / 2, minMargin);
    if (FullZoomOut) {
        const Vec2 size = _rectTransform->Size();
        const float aspect = size.Y > 0 ? size.X / size.Y : 1;
        const float whole =
            std::max(fieldSize.Y / 2 + zoomOutPadding, (fieldSize.X / 2 + zoomOutPadding) / aspect);
        _zoomOutMax = std::max(_zoomOutMax, whole);
    }
    SetPlace(Place());
}

void CameraMoveController::HandleDrag(Vec2 delta) {
    _isDragging = true;
    Stop();
    const Vec2 old = Place();
    SetPlace(old - delta * (2 * _camera->HalfHeight / _rectTransform->Height()));
    if (const float dt = engine::Clock().Dt; dt > 0) _velocity = (Place() - old) / dt;
}

void CameraMoveController::HandleHold() {
    Stop();
    if (!_isZooming) _isDragging = true;
}

void CameraMoveController::HandleZoom(float factor) {
    Stop();
    _isZooming = true;
    _lastZoomTime = engine::Clock().UnscaledTime;
    const float half = _camera->HalfHeight;
    const float target = half / factor;
    const float limit = std::clamp(target, _zoomInMax, _zoomOutMax);
    _camera->HalfHeight = target == limit ? target : engine::Lerp(half, limit, engine::Clamp01(_elasticity));
    SetPlace(Place());
}

void CameraMoveController::HandleZoomFinished() {
    _isDragging = _isZooming = false;
    Stop();
}

void CameraMoveController::HandleInteractionEnd() {
    _isDragging = false;
    if (!_isZooming) _isGliding = _velocity.Length() > stopSpeed;
}

void CameraMoveController::OnLate(float dt) {
    if (_isZooming && engine::Clock().UnscaledTime - _lastZoomTime > zoomCooldown) _isZooming = false;
    if (!_isGliding) return;
    const Vec2 old = Place();
    if (!_isDragging && !_isZooming && _velocity.Length() >= stopSpeed) SetPlace(old + _velocity * dt);
    if ((Place() - old).Length() < 1e-3f) {
        Stop();  // slow, or at a limit
        return;
    }
    // The same way at every frame rate.
    _velocity = _velocity * std::pow(_inertiaDamping, dt * 60);
}

double CameraMoveController::RestsFor() const {
    return _isGliding || _isZooming ? 0 : engine::Forever;
}

bool CameraMoveController::IsLocalPointVisible(Vec2 point) const {
    const Vec2 size = _rectTransform->Size();
    const float half = _camera->HalfHeight, aspect = size.Y > 0 ? size.X / size.Y : 1;
    const Vec2 way = point - Place();
    return std::fabs(way.X) <= half * aspect && std::fabs(way.Y) <= half;
}

void CameraMoveController::MoveTo(Vec2 target, engine::Box seen, std::function<void()> onComplete) {
    const Vec2 limits = Limits();
    target = {std::clamp(target.X, -limits.X, limits.X), std::clamp(target.Y, -limits.Y, limits.Y)};
    if ((target - Place()).Length() < 1e-3f ||
        (IsLocalPointVisible(seen.Min()) && IsLocalPointVisible(seen.Max()))) {
        onComplete();
        return;
    }
    _isDragging = false;
    Stop();
    engine::Node& node = _camera->GetNode();
    // A move that is under way goes on below the new one, because somebody waits for its end, too.
    engine::MoveLocal(node, {target.X, target.Y, node.Position().Z}, 1)
        .Ease(engine::Ease::OutCubic)
        .OnComplete(std::move(onComplete));
}

}  // namespace gameplay
