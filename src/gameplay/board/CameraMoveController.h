#pragma once

#include "engine/draw/Camera.h"
#include "engine/layout/Rect.h"
#include "gameplay/board/GestureHandler.h"

#include <functional>

namespace gameplay {

/// Pans and zooms the camera that films the board. A released drag glides on; the zoom's ends are soft.
/// Distances are board units, one between neighbouring dots.
class CameraMoveController final : public engine::Component {
public:
    static void Fields(CameraMoveController& self, engine::Visitor& visit);

    /// Lets the player zoom out until the whole field is seen, however large it is.
    bool FullZoomOut = false;
    /// The level's size sets how far the camera may go.
    void SetFieldLimits(engine::Vec2 fieldSize);
    /// Brings a point into view, unless the box is seen already; then it calls back at once.
    void MoveTo(engine::Vec2 target, engine::Box seen, std::function<void()> onComplete);
    bool IsLocalPointVisible(engine::Vec2 point) const;

    void OnEnable() override;
    void OnDisable() override;
    void OnLate(float dt) override;
    double RestsFor() const override;

private:
    void HandleDrag(engine::Vec2 delta);
    void HandleHold();
    void HandleZoom(float factor);
    void HandleZoomFinished();
    void HandleInteractionEnd();

    engine::Vec2 Limits() const;  // how far the camera may be from the field's middle; 0: not at all
    engine::Vec2 Place() const;
    void SetPlace(engine::Vec2 place);  // within the limits
    void Stop();

    engine::Ref<engine::Camera> _camera;
    engine::Ref<engine::Rect> _rectTransform;  // shows the camera's picture
    engine::Ref<GestureHandler> _gestureHandler;
    float _elasticity = 0.3f;       // share of the way to a zoom limit that one step beyond it goes
    float _inertiaDamping = 0.95f;  // of the glide's speed in a sixtieth of a second
    float _zoomInMax = 9.3f;        // half heights
    float _zoomOutMax = 17.17f;

    engine::Vec2 _fieldSize{10, 13};
    float _extraLimit = 8;  // margin around the field
    engine::Vec2 _velocity;
    bool _isDragging = false, _isZooming = false, _isGliding = false;
    double _lastZoomTime = 0;
};

}  // namespace gameplay
