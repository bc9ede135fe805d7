#pragma once

#include "engine/draw/Camera.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Tween.h"
#include "gameplay/board/BoardPlacement.h"
#include "gameplay/board/GestureHandler.h"

#include <functional>
#include <optional>

namespace gameplay {

/// Moves the camera that films the board. The player's fingers move it, and the game does, to show something.
/// The player can move the field a good way beyond the screen's edges, and it stays where it was left.
///
/// All lengths are in dots. A point of the field is measured from the field's middle.
class CameraMoveController final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Sets the number of the field's columns and rows, and the part of the board in which they can be seen.
    /// Shows the field in its first size and place. If it has been moved since, it stays when the device is
    /// turned.
    void SetFieldLimits(engine::Vec2 fieldSize, engine::Box open);
    /// Shows a large field whole for a moment. Returns no tween for a field that is seen nearly whole anyway.
    engine::Tween PlayAppear();
    /// Moves the camera to a point of the field, unless all of the box `seen` is in view already.
    /// `onComplete` is called when the camera has arrived.
    void MoveTo(engine::Vec2 target, engine::Box seen, std::function<void()> onComplete);
    const BoardPlacement& Placement() const { return _placement; }

    void OnEnable() override;
    void OnDisable() override;
    void OnLate(float dt) override;
    double RestsFor() const override { return _isGliding ? 0 : engine::Forever; }

private:
    void HandleDrag(engine::Vec2 delta);
    void OnHoldUpdate(engine::Vec2 point);
    void HandleZoom(float factor);
    void HandleZoomFinished();
    void HandleInteractionEnd();
    void StopGliding();
    bool IsZooming() const;
    bool IsLocalPointVisible(engine::Vec2 point) const;

    /// Half of the picture's height that shows all of a field.
    float HalfHeightFor(engine::Vec2 field) const;
    float FirstHalfHeight() const { return _rectTransform->Height() / (2 * _placement.FirstDistance()); }
    float DotsPerUnit() const { return 2 * _camera->HalfHeight / _rectTransform->Height(); }
    /// The point in the middle of the board's visible part.
    engine::Vec2 Position() const { return _camera->GetNode().Position() + _openMiddle * DotsPerUnit(); }
    engine::Vec2 Clamped(engine::Vec2 position) const;
    void Show(float halfHeight, engine::Vec2 position);
    void ShowBeginning();

    engine::Ref<engine::Camera> _camera;
    engine::Ref<engine::Rect> _rectTransform;  // the rectangle in which the camera's picture is shown
    engine::Ref<GestureHandler> _gestureHandler;
    float _elasticity = 0.3f;       // the part of the way to a limit that a zoom beyond it still goes
    float _inertiaDamping = 0.95f;  // the part of its speed that a gliding field keeps in each frame
    // Half of the picture's height, when the player has zoomed in or out as far as possible. The size in
    // which a field begins is always within reach.
    float _zoomInMax = 9.3f, _zoomOutMax = 17.17f;

    BoardPlacement _placement;
    engine::Vec2 _openMiddle;  // from `_rectTransform`'s middle to that of the board's visible part, in units
    float _cameCloser = 1;     // 0: the field is shown whole; 1: it has the size for playing
    bool _hasMoved = false;    // the player or a hint has moved the field

    bool _isDragging = false, _isGliding = false;
    std::optional<engine::Vec2> _dragged;  // how far fingers have moved the camera in this frame
    engine::Vec2 _velocity;                // dots a second
    double _dragTime = 0, _zoomTime = -1;  // the time of the last step
};

}  // namespace gameplay
