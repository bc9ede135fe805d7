#include "gameplay/board/CameraMoveController.h"

#include "core/container/ProjectContext.h"
#include "engine/run/Frame.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "platform/config/IConfigController.h"
#include "ui/kit/Curves.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace gameplay {

using engine::Vec2;

namespace {

// When a level begins, the camera goes back until a large field is seen whole, and then comes closer again.
constexpr float BackTime = 1.5f;  // seconds
constexpr float CloserTime = 1.2f;
constexpr float MuchLarger = 1.1f;  // a field that is larger than the screen by less than this factor stays
constexpr float MoveTime = 1;
constexpr float SpeedTime = 0.05f;   // the last seconds of a drag, which decide its speed
constexpr float RunningSpeed = 200;  // units a second; a slower field seems to be at rest
constexpr float ZoomPullView = 100;  // the larger, the further a zoom can be pulled beyond its limit

float ZoomOf(float distance) {
    return 100 * std::log(distance);
}
Vec2 Clamped(Vec2 place, Vec2 reach) {
    return {std::clamp(place.X, -reach.X, reach.X), std::clamp(place.Y, -reach.Y, reach.Y)};
}
/// The remote setting "zoom". It can let players zoom out a little beyond the whole field.
struct ZoomConfigGroup {
    void Fields(engine::Visitor& visit) { VISIT(fullzoom_enable); }
    int fullzoom_enable = 0;
};
/// Whether the player may zoom out until one more row of dots would fit around the field.
bool IsFullZoomOutEnabled() {
    const auto* config = core::ProjectContext::GetInstance<platform::IConfigController>();
    return config && config->IsConfigLoaded() &&
           config->GetConfigValue("zoom", ZoomConfigGroup()).fullzoom_enable >= 1;
}
/// Moves the field or its zoom with the player's fingers. Beyond the field's end or the limit of the zoom, it
/// moves more slowly than the fingers.
void Pull(engine::ScrollMotion& motion, float way, float view) {
    motion.At = motion.Pulled(motion.Unpulled(motion.At, view) + way, view);
}
bool IsAtRest(const engine::ScrollMotion& motion) {
    return motion.Velocity == 0 && motion.Overrun() == 0;
}

}  // namespace

void CameraMoveController::Fields(engine::Visitor& visit) {
    VISIT(_camera, _rectTransform, _gestureHandler);
}

void CameraMoveController::OnEnable() {
    GestureHandler& gestures = *_gestureHandler;
    gestures.OnPress.Add(*this, &CameraMoveController::HandlePress);
    gestures.OnDragDelta.Add(*this, &CameraMoveController::HandleDrag);
    gestures.OnZoom.Add(*this, &CameraMoveController::HandleZoom);
    gestures.OnZoomFinished.Add(*this, &CameraMoveController::ForgetSpeed);
    gestures.OnInteractionEnd.Add(*this, &CameraMoveController::HandleInteractionEnd);
}

void CameraMoveController::OnDisable() {
    if (auto* gestures = _gestureHandler.Get()) {
        gestures->OnPress.RemoveAll(*this);
        gestures->OnDragDelta.RemoveAll(*this);
        gestures->OnZoom.RemoveAll(*this);
        gestures->OnZoomFinished.RemoveAll(*this);
        gestures->OnInteractionEnd.RemoveAll(*this);
    }
    BreakOff();
}

// ---- Where the field is

float CameraMoveController::Distance() const {
    return std::exp(_zoom.At / 100);
}

void CameraMoveController::SetPlace(Vec2 place) {
    const Vec2 reach = _placement.Reach(Distance());
    _across = {place.X, _across.Velocity, -reach.X, reach.X};
    _down = {place.Y, _down.Velocity, -reach.Y, reach.Y};
}

void CameraMoveController::SetZoom(float zoom, Vec2 fixedPoint) {
    const float growth = std::exp((zoom - _zoom.At) / 100);
    _zoom.At = zoom;
    SetPlace(fixedPoint + (Place() - fixedPoint) * growth);
}

void CameraMoveController::Film() {
    const float distance = Distance();
    const Vec2 seen = (Place() + _openMiddle) / -distance;
    engine::Node& node = _camera->GetNode();
    _camera->HalfHeight = _rectTransform->Height() / (2 * distance);
    node.SetPosition(seen);
}

void CameraMoveController::SetFieldLimits(Vec2 fieldSize, engine::Box open) {
    if (open.Width <= 0 || open.Height <= 0) return;  // there is no layout yet
    const Vec2 middle = open.Center() - _rectTransform->Box().Center();
    const Vec2 place = Place() + std::exchange(_openMiddle, middle) - middle;
    _placement = {fieldSize, open.Size()};
    const float least =
        std::min(_placement.LeastDistance(), _placement.WholeDistance(IsFullZoomOutEnabled() ? 1 : 0));
    _zoom.Low = ZoomOf(least);
    _zoom.High = ZoomOf(_placement.MostDistance());
    if (_isUntouched) return ShowBeginning();
    SetPlace(place);  // the field springs from there to its new place
    Film();
}

void CameraMoveController::ShowBeginning() {
    _zoom.At =
        engine::Lerp(ZoomOf(_placement.LeastDistance()), ZoomOf(_placement.FirstDistance()), _cameCloser);
    SetPlace({0, _placement.FirstPlace() * _cameCloser});
    Film();
}

// ---- Movements that the game begins

void CameraMoveController::BreakOff() {
    engine::Kill(_move);
    _across.Velocity = _down.Velocity = _zoom.Velocity = 0;
    if (const auto arrived = std::exchange(_onArrived, {})) arrived();
}

void CameraMoveController::PlayAppear() {
    if (_placement.FirstDistance() <= MuchLarger * _placement.WholeDistance()) return;
    const auto show = [this](float share) {
        _cameCloser = share;
        ShowBeginning();
    };
    engine::Sequence appear(*this);
    appear.Append(engine::Value(*this, 1.0f, 0.0f, BackTime, show).Ease(ui::DefaultCurve))
        .Append(engine::Value(*this, 0.0f, 1.0f, CloserTime, show).Ease(ui::EaseBoth));
    _move = appear;
}

double CameraMoveController::RestsFor() const {
    return IsAtRest(_across) && IsAtRest(_down) && IsAtRest(_zoom) ? engine::Forever : 0;
}

bool CameraMoveController::IsLocalPointVisible(Vec2 point) const {
    const Vec2 seen = point * Distance() + Place();
    return std::fabs(seen.X) <= _placement.Open.X / 2 && std::fabs(seen.Y) <= _placement.Open.Y / 2;
}

void CameraMoveController::MoveTo(Vec2 target, engine::Box seen, std::function<void()> onComplete) {
    BreakOff();
    const Vec2 from = Place(), to = Clamped(target * -Distance(), _placement.Reach(Distance()));
    if ((to - from).Length() < 1 || (IsLocalPointVisible(seen.Min()) && IsLocalPointVisible(seen.Max()))) {
        onComplete();
        return;
    }
    _isUntouched = false;
    _goal = to;
    _onArrived = std::move(onComplete);
    _move = engine::Value(*this,
        from,
        to,
        MoveTime,
        [this](Vec2 place) {
            SetPlace(place);
            Film();
        })
                .Ease(engine::Ease::OutCubic)
                .OnComplete([this] { BreakOff(); });
}

void CameraMoveController::OnLate(float dt) {
    if (dt <= 0) return;
    if (_gestureHandler->IsHeld()) {
        MeasureFinger(dt);
    } else if (!_move.Active() && !(IsAtRest(_across) && IsAtRest(_down) && IsAtRest(_zoom))) {
        Coast(dt);
    }
}

void CameraMoveController::Coast(float seconds) {
    engine::ScrollMotion zoom = _zoom;
    zoom.CoastElastic(seconds);
    SetZoom(zoom.At, _zoomPoint);
    _zoom = zoom;
    _across.CoastElastic(seconds);
    _down.CoastElastic(seconds);
    Film();
}

// ---- Movements by the player's fingers

void CameraMoveController::HandlePress() {
    if (_isUntouched && _move.Active()) return;  // a level may be played while it appears
    // A press that stops a moving field isn't a tap on the arrow that happens to lie there.
    const bool isOnItsWay = _onArrived && (_goal - Place()).Length() > Distance() / 2;
    if (isOnItsWay || Vec2{_across.Velocity, _down.Velocity}.Length() > RunningSpeed)
        _gestureHandler->IgnoreTap();
    BreakOff();
    ForgetSpeed();
}

void CameraMoveController::HandleDrag(Vec2 delta) {
    BreakOff();
    _isUntouched = false;
    Pull(_across, delta.X, _placement.Open.X);
    Pull(_down, delta.Y, _placement.Open.Y);
    Film();
}

void CameraMoveController::HandleZoom(float factor, Vec2 point) {
    BreakOff();
    _isUntouched = false;
    _zoomPoint = point - _rectTransform->Box().Center() - _openMiddle;
    engine::ScrollMotion zoom = _zoom;
    Pull(zoom, ZoomOf(factor), ZoomPullView);
    SetZoom(zoom.At, _zoomPoint);
    Film();
}

void CameraMoveController::ForgetSpeed() {
    _fingerSpeed = {};
    _fingerTime = 0;
    _lastPlace = Place();
}

void CameraMoveController::MeasureFinger(float seconds) {
    const Vec2 moved = Place() - std::exchange(_lastPlace, Place());
    if (_fingerTime == 0 && moved == Vec2{}) return;
    _fingerTime += seconds;
    // The finger's speed is the mean over the first frames of a drag, and later over its last ones.
    const float kept = std::min(std::exp(-seconds / SpeedTime), 1 - seconds / _fingerTime);
    _fingerSpeed = engine::Lerp(moved / seconds, _fingerSpeed, kept);
}

void CameraMoveController::HandleInteractionEnd() {
    _across.Velocity = _fingerSpeed.X;
    _down.Velocity = _fingerSpeed.Y;
    ForgetSpeed();
}

}  // namespace gameplay
