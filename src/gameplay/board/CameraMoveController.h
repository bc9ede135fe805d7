#pragma once

#include "engine/draw/Camera.h"
#include "engine/input/ScrollMotion.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Tween.h"
#include "gameplay/board/BoardPlacement.h"
#include "gameplay/board/GestureHandler.h"

#include <functional>

namespace gameplay {

/// Moves the camera that films the board. The player's fingers move it, and the game does, to show something.
/// The field behaves like a list: it follows the finger, resists beyond its end, glides on when it is
/// released, and springs back to its place. `BoardPlacement` says where that place is.
///
/// A point of the field is given in dots from the field's middle, a distance on the screen in units.
class CameraMoveController final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Sets the number of the field's columns and rows, and the part of the board in which they can be seen.
    /// Until the player has moved the field, this also puts it in its first place again.
    void SetFieldLimits(engine::Vec2 fieldSize, engine::Box open);
    /// Shows a large field whole for a moment. Dragging and zooming end that.
    void PlayAppear();
    /// Moves the camera to a point of the field, unless all of the box `seen` is in view already.
    /// `onComplete` is called when the camera has arrived, or when something else moves it.
    void MoveTo(engine::Vec2 target, engine::Box seen, std::function<void()> onComplete);
    bool IsLocalPointVisible(engine::Vec2 point) const;
    const BoardPlacement& Placement() const { return _placement; }

    void OnEnable() override;
    void OnDisable() override;
    void OnLate(float dt) override;
    double RestsFor() const override;

private:
    void HandlePress();
    void HandleDrag(engine::Vec2 delta);
    void HandleZoom(float factor, engine::Vec2 point);
    void HandleInteractionEnd();
    void ForgetSpeed();

    void BreakOff();  // stops every movement of the camera
    void Coast(float seconds);
    void MeasureFinger(float seconds);

    /// The place of the field's middle, measured from the middle of the board's visible part.
    engine::Vec2 Place() const { return {_across.At, _down.At}; }
    void SetPlace(engine::Vec2 place);
    float Distance() const;
    void SetZoom(float zoom, engine::Vec2 fixedPoint);
    void ShowBeginning();
    void Film();  // points the camera at the field's present place

    engine::Ref<engine::Camera> _camera;
    engine::Ref<engine::Rect> _rectTransform;  // the rectangle in which the camera's picture is shown
    engine::Ref<GestureHandler> _gestureHandler;

    BoardPlacement _placement;
    engine::Vec2 _openMiddle;  // from `_rectTransform`'s middle to that of the board's visible part
    engine::ScrollMotion _across, _down;  // the field's place
    engine::ScrollMotion _zoom;           // the logarithm of the dots' distance, in hundredths
    engine::Vec2 _zoomPoint;              // the point that stays in its place while the zoom springs back

    bool _isUntouched = true;  // the player hasn't moved the field yet
    float _cameCloser = 1;     // 0: the field is shown whole; 1: it has the size for playing
    engine::Tween _move;
    engine::Vec2 _goal;  // the place to which the field moves
    std::function<void()> _onArrived;

    engine::Vec2 _fingerSpeed, _lastPlace;
    float _fingerTime = 0;  // seconds since the finger began to move the field
};

}  // namespace gameplay
