#pragma once

#include "engine/draw/Image.h"
#include "engine/tween/Tween.h"
#include "screens/game/TapContent.h"

namespace screens {

/// A hand that shows a gesture. Its pivot is the fingertip. A mirrored one is a left hand.
class CursorView final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// The hand taps at its place in the template until `Hide`.
    void AnimateTap(float delay);
    /// The hand moves away from the other hand, again and again.
    void ShowZoomAnimation(float delay);
    void Hide();

    void OnCreate() override;

private:
    void Start();

    engine::Ref<engine::Image> _image;
    engine::Ref<GameTapView> _ring;  // the ring under the fingertip
    engine::Vec2 _rest;
    engine::Tween _motion;
};

}  // namespace screens
