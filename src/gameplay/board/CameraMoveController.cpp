#include "gameplay/board/CameraMoveController.h"

#include "core/container/ProjectContext.h"
#include "engine/base/Clock.h"
#include "engine/run/Frame.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "platform/config/IConfigController.h"
#include "ui/kit/Curves.h"

#include <algorithm>
#include <utility>

namespace gameplay {

using engine::Vec2;

namespace {

// When a level begins, the camera goes back until a large field is seen whole, and then comes closer again.
constexpr float BackTime = 1.5f;  // seconds
constexpr float CloserTime = 1.2f;
constexpr float MuchLarger = 1.1f;  // a field that is larger than the screen by less than this factor stays
constexpr float MoveTime = 1;

constexpr float LeastMargin = 8;  // the camera's view can go at least so far beyond the field
// Below this half height the margin shrinks with the camera's view. Otherwise a swipe would hide most of a
// small field, which is shown large.
constexpr float FullMarginHeight = 9.3f;
constexpr double ZoomTime = 0.05;
constexpr double RestTime = 0.05;  // a finger that has rested for so long throws nothing
constexpr float SlowestGlide = 0.01f;
constexpr float ShortestMove = 0.001f;

/// The remote setting "zoom". It can let players zoom out until they see a whole field, however large.
struct ZoomConfigGroup {
    void Fields(engine::Visitor& visit) { VISIT(fullzoom_enable); }
    int fullzoom_enable = 0;
};
bool IsFullZoomOutEnabled() {
    const auto* config = core::ProjectContext::GetInstance<platform::IConfigController>();
    return config && config->IsConfigLoaded() &&
           config->GetConfigValue("zoom", ZoomConfigGroup()).fullzoom_enable >= 1;
}

}  // namespace

void CameraMoveController::Fields(engine::Visitor& visit) {
    VISIT(_camera, _rectTransform, _gestureHandler, _elasticity, _inertiaDamping, _zoomInMax, _zoomOutMax);
}

void CameraMoveController::OnEnable() {
    GestureHandler& gestures = *_gestureHandler;
    gestures.OnDragDelta.Add(*this, &CameraMoveController::HandleDrag);
    gestures.OnHold.Add(*this, &CameraMoveController::OnHoldUpdate);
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
}

// ---- What the camera shows

float CameraMoveController::HalfHeightFor(Vec2 field) const {
    const Vec2 share = field / _placement.Open;
    return _rectTransform->Height() * std::max(share.X, share.Y) / 2;
}

Vec2 CameraMoveController::Clamped(Vec2 position) const {
    const Vec2 field = _placement.Field;
    const float margin = std::max(std::max(field.X, field.Y) / 2, LeastMargin) *
                         std::min(1.0f, _camera->HalfHeight / FullMarginHeight);
    // The camera's picture is square.
    const float acrossMost = std::max(0.0f, field.X / 2 + margin - _camera->HalfHeight);
    const float downMost = std::max(0.0f, field.Y / 2 + margin - _camera->HalfHeight);
    return {std::clamp(position.X, -acrossMost, acrossMost), std::clamp(position.Y, -downMost, downMost)};
}

void CameraMoveController::Show(float halfHeight, Vec2 position) {
    if (_camera->Enabled()) return;  // it draws the win screen's picture now
    _camera->HalfHeight = halfHeight;
    _camera->GetNode().SetPosition(Clamped(position) - _openMiddle * DotsPerUnit());
}

void CameraMoveController::SetFieldLimits(Vec2 fieldSize, engine::Box open) {
    if (open.Width <= 0 || open.Height <= 0) return;  // there is no layout yet
    _openMiddle = open.Center() - _rectTransform->Box().Center();
    _placement = {fieldSize, open.Size()};
    if (IsFullZoomOutEnabled()) {
        const Vec2 withMargin = fieldSize + Vec2{2, 2};  // a dot more on each side
        _zoomOutMax = std::max(_zoomOutMax, HalfHeightFor(withMargin));
    }
    if (_hasMoved) return Show(_camera->HalfHeight, Position());
    ShowBeginning();
}

void CameraMoveController::ShowBeginning() {
    Show(engine::Lerp(HalfHeightFor(_placement.Field), FirstHalfHeight(), _cameCloser),
        {0, -_placement.FirstPlace() / _placement.FirstDistance() * _cameCloser});
}

engine::Tween CameraMoveController::PlayAppear() {
    if (HalfHeightFor(_placement.Field) <= MuchLarger * _camera->HalfHeight) return {};
    const auto show = [this](float share) {
        _cameCloser = share;
        ShowBeginning();
    };
    return engine::Sequence(*this)
        .Append(engine::Value(*this, 1.0f, 0.0f, BackTime, show).Ease(ui::DefaultCurve))
        .Append(engine::Value(*this, 0.0f, 1.0f, CloserTime, show).Ease(ui::EaseBoth));
}

bool CameraMoveController::IsLocalPointVisible(Vec2 point) const {
    const Vec2 seen = (point - Position()) / DotsPerUnit();
    return std::abs(seen.X) <= _placement.Open.X / 2 && std::abs(seen.Y) <= _placement.Open.Y / 2;
}

void CameraMoveController::MoveTo(Vec2 target, engine::Box seen, std::function<void()> onComplete) {
    const Vec2 from = Position(), to = Clamped(target);
    if ((to - from).Length() < ShortestMove ||
        (IsLocalPointVisible(seen.Min()) && IsLocalPointVisible(seen.Max()))) {
        onComplete();
        return;
    }
    StopGliding();
    _isDragging = false;
    _hasMoved = true;
    engine::Value(*this, from, to, MoveTime, [this](Vec2 position) { Show(_camera->HalfHeight, position); })
        .Ease(engine::Ease::OutCubic)
        .OnComplete(std::move(onComplete));
}

// ---- Movements by the player's fingers

void CameraMoveController::HandleDrag(Vec2 delta) {
    _isGliding = false;
    _isDragging = _hasMoved = true;
    const Vec2 before = Position();
    Show(_camera->HalfHeight, before - delta * DotsPerUnit());
    _dragged = _dragged.value_or(Vec2{}) + Position() - before;
    _dragTime = engine::Clock().UnscaledTime;
}

void CameraMoveController::OnHoldUpdate(Vec2) {
    StopGliding();
    if (!IsZooming()) _isDragging = true;
}

bool CameraMoveController::IsZooming() const {
    return engine::Clock().UnscaledTime - _zoomTime <= ZoomTime;
}

void CameraMoveController::HandleZoom(float factor) {
    StopGliding();
    _hasMoved = true;
    _zoomTime = engine::Clock().UnscaledTime;
    const float before = _camera->HalfHeight, wanted = before / factor, first = FirstHalfHeight();
    const float limit = std::clamp(wanted, std::min(_zoomInMax, first), std::max(_zoomOutMax, first));
    Show(wanted == limit ? wanted : engine::Lerp(before, limit, _elasticity), Position());
}

void CameraMoveController::HandleZoomFinished() {
    StopGliding();
    _isDragging = false;
    _zoomTime = -1;
}

void CameraMoveController::HandleInteractionEnd() {
    // A tap doesn't stop a gliding field.
    const bool hasDragged = std::exchange(_isDragging, false);
    if (hasDragged && engine::Clock().UnscaledTime - _dragTime > RestTime) _velocity = {};
    _isGliding = !IsZooming();
}

void CameraMoveController::StopGliding() {
    _isGliding = false;
    _velocity = {};
    _dragged.reset();
}

void CameraMoveController::OnLate(float dt) {
    if (dt <= 0) return;
    if (const auto way = std::exchange(_dragged, std::nullopt)) _velocity = *way / dt;
    if (!_isGliding) return;
    const Vec2 before = Position();
    if (!_isDragging && !IsZooming() && _velocity.Length() >= SlowestGlide) {
        Show(_camera->HalfHeight, before + _velocity * dt);
    }
    if ((Position() - before).Length() < ShortestMove) return StopGliding();
    _velocity = _velocity * _inertiaDamping;
}

}  // namespace gameplay
