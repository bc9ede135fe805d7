#pragma once

#include "engine/draw/Camera.h"
#include "engine/input/ScrollMotion.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Tween.h"
#include "gameplay/board/BoardPlacement.h"
#include "gameplay/board/GestureHandler.h"

#include <functional>

namespace gameplay {

/// Moves the camera that films the board: under the player's fingers, and by itself to what must be seen.
/// The field behaves like a list: it goes with the finger, resists beyond its end, glides on when let go, and
/// springs back to where it belongs. `BoardPlacement` says where that is.
///
/// Fields and points are in dots from the field's middle; ways on the screen are in units.
class CameraMoveController final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Columns and rows, and the part of the rectangle in which they can be seen. Until the player has moved
    /// the field it is placed anew each time.
    void SetFieldLimits(engine::Vec2 fieldSize, engine::Box open);
    /// All of a large field is seen at first, then the camera comes closer. A press ends that.
    void PlayAppear();
    /// Brings a point into view, unless the box is seen already. It calls back when that is done, or when
    /// something else moves the camera.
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

    void BreakOff();  // whatever moves the field by itself
    void Coast(float seconds);
    void MeasureFinger(float seconds);

    /// Where the field's middle is seen, from the middle of the open part.
    engine::Vec2 Place() const { return {_across.At, _down.At}; }
    void SetPlace(engine::Vec2 place);
    float Distance() const;
    void SetZoom(float zoom, engine::Vec2 fixedPoint);
    void ShowBeginning();
    void Film();  // sets the camera

    engine::Ref<engine::Camera> _camera;
    engine::Ref<engine::Rect> _rectTransform;  // shows the camera's picture
    engine::Ref<GestureHandler> _gestureHandler;

    BoardPlacement _placement;
    engine::Vec2 _openMiddle;             // from the rectangle's
    engine::ScrollMotion _across, _down;  // the field's place
    engine::ScrollMotion _zoom;           // the logarithm of the dots' distance, in hundredths
    engine::Vec2 _zoomPoint;              // what lies there stays there while the zoom springs back

    bool _isUntouched = true;  // it stands as it began
    float _cameCloser = 1;     // share of the way from all of the field to the size for playing
    engine::Tween _move;
    engine::Vec2 _goal;  // of the move to a point
    std::function<void()> _onArrived;

    engine::Vec2 _fingerSpeed, _lastPlace;
    float _fingerTime = 0;  // seconds since the finger began to move the field
};

}  // namespace gameplay
