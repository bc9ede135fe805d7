#pragma once

#include "engine/base/Event.h"
#include "engine/input/PointerEvents.h"
#include "engine/input/ScrollMotion.h"
#include "engine/layout/Rect.h"

#include <optional>
#include <vector>

namespace engine {

/// Shows a part of a larger content, which a finger pulls and flings. Content that fits rests where its
/// pivot puts it. A drag across its direction belongs to a scroll view around it that goes that way.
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
    Ref<Rect> Viewport;  // none: the own rectangle
    bool Horizontal = false;
    bool Vertical = true;
    bool Inertia = true;
    bool Elastic = true;  // may be pulled beyond its ends

    /// x 0: left edges meet, y 1: top edges meet. Outside 0..1 while it is pulled over.
    /// Content that fits reads 0 and 1 and can't be set. Setting ends coasting.
    Vec2 Position() const;
    void SetPosition(Vec2 position);
    /// Units a second; during a drag the movement of the last tenth of a second.
    Vec2 Velocity() const;
    void StopMovement() { _velocity = {}; }
    bool IsDragged() const { return _isDragged; }
    /// Whatever moved the content; once a frame, before any OnLate.
    Event<> Changed;

    /// Lets the content coast. Only the frame calls this.
    void Advance(float seconds);

    void OnEnable() override;
    void OnDisable() override;
    void OnPotentialDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;

private:
    /// Where the content lies, in the viewport's space.
    struct Place {
        Vec2 At, Size;  // of the content
        Box View;
        Vec2 Rest;  // where it lies if it fits
        bool operator==(const Place&) const = default;
        bool Fits(bool isHorizontal) const;
        ScrollMotion Motion(bool isHorizontal, float velocity) const;
    };
    struct Sample {
        double Time;
        Vec2 At;
    };
    const Rect& View() const { return Viewport ? *Viewport : *Get<Rect>(); }
    /// The scroll view around it that moves along that axis.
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
    Ref<Node> _outer;              // takes the drag that goes on in place of this one
    bool _isJustReleased = false;  // the finger moved it in this frame already
    Vec2 _finger;                  // in the viewport's space
    Vec2 _grabFinger, _grabAt;
    std::vector<Sample> _samples;  // of this drag
    std::optional<Place> _known;
};

/// Adds scrolling to the frame: before all OnLate.
void StartScrolling();

}  // namespace engine
