#pragma once

#include "engine/base/Event.h"
#include "engine/input/PointerEvents.h"
#include "engine/input/ScrollMotion.h"
#include "engine/layout/Rect.h"

#include <optional>
#include <vector>

namespace engine {

/// Shows a part of a larger content. A finger can pull and fling it. Content that fits rests where its pivot
/// puts it. If this view can't scroll in the direction of a drag, a scroll view around it gets the drag.
class ScrollView final : public Component,
                         public PotentialDrag,
                         public BeginDrag,
                         public Drag,
                         public EndDrag,
                         public Wheel {
public:
    using Needs = With<Rect>;
    void Fields(Visitor& visit);

    Ref<Rect> Content;
    Ref<Rect> Viewport;  // the rectangle that shows the content; none for the node's own one
    bool Horizontal = false;
    bool Vertical = true;
    bool Inertia = true;
    bool Elastic = true;  // whether the content can be pulled beyond its ends
    // Whether the mouse wheel moves the content. False for content that may only stop at certain places.
    bool FollowsWheel = true;
    // The share of its speed that flung content has left after a second.
    float DecelerationRate = ScrollMotion().KeptPerSecond;
    float ScrollSensitivity = 1;  // how far the mouse wheel moves the content, as a share of the usual way

    /// The place to which the view is scrolled: x is 0 at the left end, y is 1 at the top. Values are outside
    /// 0..1 while the content is beyond an end. Along an axis where all content fits, x is 0 and y is 1, and
    /// setting another value does nothing. `SetPosition` stops a movement.
    Vec2 Position() const;
    void SetPosition(Vec2 position);
    /// The speed of the content in units a second. During a drag, the mean speed of the last 0.1 s.
    Vec2 Velocity() const;
    void StopMovement() { _velocity = {}; }
    bool IsDragged() const { return _isDragged; }
    /// Raised when the content has moved for any reason: once a frame, before any `OnLate`.
    Event<> Changed;

    /// Moves the content by its speed. Only the frame loop calls this.
    void Advance(float seconds);

    void OnEnable() override;
    void OnDisable() override;
    void OnPotentialDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;

private:
    /// The place of the content, seen from the viewport.
    struct Place {
        Vec2 At, Size;  // the place and the size of the content
        Box View;
        Vec2 Rest;  // the place where the content lies if all of it fits
        bool operator==(const Place&) const = default;
        bool Fits(bool isHorizontal) const;
        ScrollMotion Motion(bool isHorizontal, float velocity) const;
    };
    struct Sample {
        double Time;
        Vec2 At;
    };
    const Rect& View() const { return Viewport ? *Viewport : *Get<Rect>(); }
    /// The nearest scroll view around this one that scrolls along this axis.
    ScrollView* Outer(bool isHorizontal) const;
    Matrix ToView(const Node* node) const;
    Place Now() const;
    void MoveTo(const Place& from, Vec2 at);
    void Grab(Vec2 point);
    void HoldAt(Vec2 point);
    void FollowContent();
    void Remember();

    Vec2 _velocity;
    bool _isDragged = false;
    int _holder = 0;               // the finger that drags; a further one takes the content over
    Ref<Node> _outer;              // the scroll view around this one, if it gets a finger's drag instead
    int _outerFinger = 0;
    bool _isJustReleased = false;  // the finger has already moved the content in this frame
    Vec2 _finger;                  // the finger's place in the viewport's space
    Vec2 _grabFinger, _grabAt;
    std::vector<Sample> _samples;  // places of the content during the current drag
    std::optional<Place> _known;
};

/// Adds the movement of scroll views to the frame, before all `OnLate`.
void StartScrolling();

}  // namespace engine
