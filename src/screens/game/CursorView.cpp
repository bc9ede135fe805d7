#include "screens/game/CursorView.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"

#include <cmath>

namespace screens {

namespace {

constexpr float Fade = 0.3f;  // seconds in which the hand appears or vanishes
constexpr float PressedScale = 0.8f;
constexpr engine::Curve Touch{0.42f, 1.32f, 0.94f, 1.2f};

}  // namespace

void CursorView::Fields(engine::Visitor& visit) {
    VISIT(_image, _ring);
}

void CursorView::OnCreate() {
    _rest = engine::RectOf(GetNode()).Pos;
}

void CursorView::Start() {
    engine::Kill(_motion);
    GetNode().SetActive(true);
    _image->SetColor(_image->Color.WithAlpha(0));
    _image->GetNode().Scale = {1, 1};
}

void CursorView::AnimateTap(float delay) {
    Start();
    _motion = engine::Fade(*_image, 1, Fade).Delay(delay).Ease(engine::Ease::Linear).OnComplete([this] {
        engine::Node& hand = _image->GetNode();
        _motion = engine::Sequence(*this)
                      .Append(engine::Scale(hand, PressedScale, 0.5f).Ease(ui::DefaultCurve))
                      .Call([this] {
                          if (_ring) _ring->Animate();
                      })
                      .Append(engine::Scale(hand, 1, 0.5f).Ease(ui::DefaultCurve))
                      .Loops(-1);
    });
}

void CursorView::ShowZoomAnimation(float delay) {
    Start();
    auto& place = engine::RectOf(GetNode());
    engine::Node& hand = _image->GetNode();
    const float outwards = std::copysign(1.0f, GetNode().Scale.X);
    const engine::Vec2 touch = _rest + engine::Vec2{-12 * outwards, 12}, way{60 * outwards, 0};
    _motion =
        engine::Sequence(*this)
            .Insert(delay, engine::Scale(hand, 0.8f, 0.3f).FromAtStart(engine::Vec2{1.3f, 1.3f}).Ease(Touch))
            .Insert(delay, engine::Move(place, touch, 0.3f).FromAtStart(_rest).Ease(Touch))
            .Insert(delay + 0.4f, engine::Move(place, touch + way, 1).Ease(ui::DefaultCurve))
            .Insert(delay + 0.05f, engine::Fade(*_image, 1, Fade).FromAtStart(0).Ease(engine::Ease::Linear))
            .Insert(delay + 1.04f, engine::Fade(*_image, 0, Fade).Ease(engine::Ease::Linear))
            .Loops(-1);
}

void CursorView::Hide() {
    engine::Kill(_motion);
    _motion = engine::Fade(*_image, 0, Fade).Ease(engine::Ease::Linear).OnComplete([this] {
        GetNode().SetActive(false);
    });
}

}  // namespace screens
