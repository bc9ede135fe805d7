#include "engine/input/ScrollView.h"

#include "engine/base/Clock.h"
#include "engine/base/Singletons.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/input/Notify.h"
#include "engine/run/Frame.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

constexpr double VelocityTime = 0.1;  // the last seconds of a drag, in which its speed is measured
constexpr float RunningSpeed = 100;   // units a second; slower content seems to be at rest
constexpr float WheelStep = 40;       // units for each step of the mouse wheel
// The smallest movement of the content that is reported, in units. Smaller ones are rounding errors, which
// would never end.
constexpr float SmallestWay = 0.001f;

/// All scroll views that are enabled on active nodes, in the order in which they were enabled.
struct ScrollViews {
    std::vector<Ref<ScrollView>> All;
};

}  // namespace

void StartScrolling() {
    Frames().AttachFirst(
        Step::Late,
        "scrolling",
        [] {
            for (const auto& each : std::vector(Singleton<ScrollViews>().All)) {
                if (ScrollView* view = each.Get()) view->Advance(Clock().UnscaledDt);
            }
        },
        [] {
            const auto& views = Singleton<ScrollViews>().All;
            const bool isRunning = std::ranges::any_of(
                views, [](const auto& view) { return view && view->Velocity() != Vec2{}; });
            return isRunning ? 0 : Forever;
        });
}

void ScrollView::Fields(Visitor& visit) {
    VISIT(Content, Viewport, Horizontal, Vertical, Inertia, Elastic, FollowsWheel);
    VISIT(DecelerationRate, ScrollSensitivity);
}

// ---- Places ---------------------------------------------------------------------------------------------

bool ScrollView::Place::Fits(bool isHorizontal) const {
    return isHorizontal ? Size.X <= View.Width + 0.01f : Size.Y <= View.Height + 0.01f;
}

ScrollMotion ScrollView::Place::Motion(bool isHorizontal, float velocity) const {
    const auto part = [isHorizontal](Vec2 v) { return isHorizontal ? v.X : v.Y; };
    const float low = Fits(isHorizontal) ? part(Rest) : part(View.Max()) - part(Size);
    const float high = Fits(isHorizontal) ? part(Rest) : part(View.Min());
    return {part(At), velocity, low, high};
}

// Converts from a node's space to that of the viewport. World coordinates aren't used: if the whole window
// moves, the list must not seem to scroll.
Matrix ScrollView::ToView(const Node* node) const {
    Matrix matrix;
    for (const Node* view = &View().GetNode(); node && node != view; node = node->Parent()) {
        matrix = node->LocalMatrix() * matrix;
    }
    return matrix;
}

ScrollView::Place ScrollView::Now() const {
    const Matrix toView = ToView(&Content->GetNode());
    const Box box = Content->Box();
    const Box shown = Box::FromMinMax(toView * box.Min(), toView * box.Max());
    const Box view = View().Box();
    const Vec2 free = view.Size() - shown.Size();
    return {shown.Min(), shown.Max() - shown.Min(), view, view.Min() + free * Content->Pivot};
}

void ScrollView::MoveTo(const Place& from, Vec2 at) {
    const Matrix fromView = ToView(Content->GetNode().Parent()).Inverse();
    const Vec2 way{Horizontal ? at.X - from.At.X : 0, Vertical ? at.Y - from.At.Y : 0};
    if (way.Length() > SmallestWay) Content->Pos += fromView * way - fromView * Vec2{};
}

Vec2 ScrollView::Position() const {
    if (!Content) return {0, 1};
    const Place place = Now();
    const Vec2 beyond = place.Size - place.View.Size();
    const Vec2 hidden = place.View.Min() - place.At;
    return {place.Fits(true) ? 0 : hidden.X / beyond.X, place.Fits(false) ? 1 : hidden.Y / beyond.Y};
}

void ScrollView::SetPosition(Vec2 position) {
    _velocity = {};
    if (!Content) return;
    const Place place = Now();
    const Vec2 wanted = place.View.Min() - position * (place.Size - place.View.Size());
    MoveTo(place, {place.Fits(true) ? place.At.X : wanted.X, place.Fits(false) ? place.At.Y : wanted.Y});
    if (_isDragged) Grab(_finger);
}

// ---- The finger -----------------------------------------------------------------------------------------

void ScrollView::OnEnable() {
    Singleton<ScrollViews>().All.emplace_back(*this);
    _known.reset();
}

void ScrollView::OnDisable() {
    std::erase_if(Singleton<ScrollViews>().All, [this](const auto& view) { return !view || view == this; });
    _velocity = {};
    _isDragged = false;
    PointerEvent end{.Id = _outerFinger};
    if (_outer) OnEndDrag(end);  // otherwise the view around this one would wait for the finger forever
}

ScrollView* ScrollView::Outer(bool isHorizontal) const {
    for (const Node* node = GetNode().Parent(); node; node = node->Parent()) {
        ScrollView* view = node->Get<ScrollView>();
        if (view && view->Effective() && (isHorizontal ? view->Horizontal : view->Vertical)) return view;
    }
    return nullptr;
}

void ScrollView::OnPotentialDrag(PointerEvent& event) {
    // A tap that stops a moving list isn't meant for the button below the finger.
    if (_velocity.Length() > RunningSpeed) event.MayClick = false;
    StopMovement();
    if (Node* around = Nearest<engine::PotentialDrag>(GetNode().Parent())) {
        Notify(around, &PotentialDrag::OnPotentialDrag, event);
    }
}

void ScrollView::Grab(Vec2 point) {
    _samples.clear();
    HoldAt(point);
    Remember();
}

void ScrollView::HoldAt(Vec2 point) {
    const Place place = Now();
    const auto wanted = [&](bool isHorizontal, float view) {
        const ScrollMotion motion = place.Motion(isHorizontal, 0);
        return Elastic ? motion.Unpulled(motion.At, view) : motion.At;
    };
    _grabFinger = _finger = point;
    _grabAt = {wanted(true, place.View.Width), wanted(false, place.View.Height)};
}

// Rows may be added or removed while the finger holds the list. The finger then keeps holding the same row,
// and this change doesn't count as movement.
void ScrollView::FollowContent() {
    const Vec2 moved = Now().At - _samples.back().At;
    if (moved == Vec2{}) return;
    for (Sample& sample : _samples) sample.At += moved;
    HoldAt(_finger);
}

void ScrollView::OnBeginDrag(PointerEvent& event) {
    const Vec2 way = event.Position - event.PressPosition;
    const bool isHorizontal = std::abs(way.X) > std::abs(way.Y);
    if (const ScrollView* outer = (isHorizontal ? Horizontal : Vertical) ? nullptr : Outer(isHorizontal)) {
        _outer = outer->GetNode();
        _outerFinger = event.Id;
        return Notify<Drag>(_outer.Get(), &BeginDrag::OnBeginDrag, event);
    }
    if (!Content) return;
    _isDragged = true;
    _holder = event.Id;
    _velocity = {};
    Grab(FromScreen(View(), event.Position));
}

void ScrollView::OnDrag(PointerEvent& event) {
    if (_outer && event.Id == _outerFinger) return Notify(_outer.Get(), &Drag::OnDrag, event);
    if (!_isDragged || event.Id != _holder || !Content) return;
    // While the view can't scroll, the finger slides over the content.
    if (!Horizontal && !Vertical) return HoldAt(FromScreen(View(), event.Position));
    FollowContent();
    _finger = FromScreen(View(), event.Position);
    const Place place = Now();
    const Vec2 wanted = _grabAt + _finger - _grabFinger;
    const auto shown = [&](bool isHorizontal, float to, float view) {
        ScrollMotion motion = place.Motion(isHorizontal, 0);
        if (Elastic) return motion.Pulled(to, view);
        motion.At = to;
        return motion.End();
    };
    MoveTo(place, {shown(true, wanted.X, place.View.Width), shown(false, wanted.Y, place.View.Height)});
    Remember();
}

void ScrollView::Remember() {
    const double now = Clock().UnscaledTime;
    if (!_samples.empty() && _samples.back().Time == now) _samples.pop_back();
    _samples.push_back({now, Now().At});
    // The speed of a drag is measured over the last `VelocityTime` seconds. Of the content's older places,
    // only the newest is kept: the one where that time begins.
    while (_samples.size() > 2 && _samples[1].Time <= now - VelocityTime) _samples.erase(_samples.begin());
}

Vec2 ScrollView::Velocity() const {
    if (!_isDragged || _samples.empty() || !Content) return _velocity;
    const double from = Clock().UnscaledTime - VelocityTime;
    Vec2 before = _samples.front().At;
    for (std::size_t i = 0; i + 1 < _samples.size(); ++i) {
        const Sample &a = _samples[i], &b = _samples[i + 1];
        if (a.Time <= from) {
            before = Lerp(a.At, b.At, Clamp01(static_cast<float>((from - a.Time) / (b.Time - a.Time))));
        }
    }
    if (_samples.back().Time <= from) before = _samples.back().At;
    return (Now().At - before) / static_cast<float>(VelocityTime);
}

void ScrollView::OnEndDrag(PointerEvent& event) {
    if (_outer && event.Id == _outerFinger) {
        return Notify<Drag>(std::exchange(_outer, {}).Get(), &EndDrag::OnEndDrag, event);
    }
    if (!_isDragged || event.Id != _holder) return;
    if (Content) FollowContent();
    const Vec2 velocity = Velocity();
    _isDragged = false;
    _isJustReleased = true;
    // Asks for the next frame, because content beyond an end has to spring back, even without speed.
    Screen().Unsettle();
    if (Inertia) _velocity = velocity;
}

void ScrollView::OnWheel(PointerEvent& event) {
    const bool isAcross = std::abs(event.Wheel.X) > std::abs(event.Wheel.Y);
    ScrollView* outer = (isAcross ? Horizontal : Vertical) ? nullptr : Outer(isAcross);
    if (outer) return outer->OnWheel(event);
    if (!Content || _isDragged || !FollowsWheel) return;
    _velocity = {};
    const Place place = Now();
    // Turning the wheel up goes to the start of the list: a column moves down, and a row to the right.
    const Vec2 steps{Vertical ? -event.Wheel.X : event.Wheel.Y - event.Wheel.X, -event.Wheel.Y};
    ScrollMotion across = place.Motion(true, 0), down = place.Motion(false, 0);
    across.At += steps.X * WheelStep * ScrollSensitivity;
    down.At += steps.Y * WheelStep * ScrollSensitivity;
    MoveTo(place, {across.End(), down.End()});
}

// ---- Each frame -----------------------------------------------------------------------------------------

void ScrollView::Advance(float seconds) {
    if (!Effective() || !Content) return;
    const Place place = Now();
    if (!_isDragged && !_isJustReleased) {
        ScrollMotion across = place.Motion(true, _velocity.X), down = place.Motion(false, _velocity.Y);
        for (ScrollMotion* motion : {&across, &down}) {
            motion->KeptPerSecond = DecelerationRate;
            if (Elastic) {
                motion->CoastElastic(seconds);
            } else {
                motion->CoastClamped(seconds);
            }
        }
        _velocity = {Horizontal ? across.Velocity : 0, Vertical ? down.Velocity : 0};
        MoveTo(place, {across.At, down.At});
    }
    _isJustReleased = false;

    const Place now = Now();
    const bool isChanged = _known && *_known != now;
    _known = now;
    if (isChanged) Changed.Raise();
}

}  // namespace engine
