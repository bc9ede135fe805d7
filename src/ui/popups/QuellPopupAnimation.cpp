#include "ui/popups/QuellPopupAnimation.h"

#include "engine/scene/Node.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

#include <utility>

namespace ui {

namespace {

struct Pace {
    float Seconds;
    engine::Curve Curve;
};
constexpr engine::Curve SpringCurve(engine::Ease::OutBack, 2);

/// The values of one kind of popup animation.
struct Motion {
    float StartScale;
    Pace Dim, Appear, Grow;
    Pace Clear, Vanish, Shrink;
};
constexpr Motion Motions[] = {
    // How popups of the kind `Spring` move.
    {0.785f,
        {0.3f, engine::Ease::InOutCirc},
        {0.4f, SpringCurve},
        {0.4f, SpringCurve},
        {0.2f, engine::Ease::OutCubic},
        {0.2f, engine::Ease::OutCubic},
        {0.2f, engine::Ease::OutCubic}},
    // How popups of the kind `Soft` move.
    {0.8f,
        {0.3f, engine::Ease::Linear},
        {0.25f, engine::Ease::Linear},
        {0.4f, {0.23f, 1.56f, 0.57f, 1.24f}},
        {0.3f, engine::Ease::Linear},
        {0.2f, engine::Ease::Linear},
        {0.2f, {0.64f, 0.04f, 0.35f, 1}}},
};
const Motion& Of(PopupMotion motion) {
    return Motions[static_cast<std::size_t>(motion)];
}

}  // namespace

void QuellPopupAnimation::Fields(engine::Visitor& visit) {
    VISIT(_back, _content, _motion);
}

void QuellPopupAnimation::PlayShow(Callback showLogic, Callback onComplete) {
    const Motion& motion = Of(_motion);
    Stop();
    Look(_backAlpha, 1, 1);
    showLogic();  // may give `_back` another color, with its own alpha
    _backAlpha = _back->Color.A;
    Look(0, 0, motion.StartScale);
    _animation =
        engine::Sequence(*this)
            .Append(engine::Fade(*_back, _backAlpha, motion.Dim.Seconds).Ease(motion.Dim.Curve))
            .Insert(0, engine::Fade(*_content, 1, motion.Appear.Seconds).Ease(motion.Appear.Curve))
            .Insert(0, engine::Scale(_content->GetNode(), 1, motion.Grow.Seconds).Ease(motion.Grow.Curve))
            .Unscaled()
            .OnComplete(std::move(onComplete));
}

void QuellPopupAnimation::PlayHide(Callback hideLogic, Callback onComplete) {
    const Motion& motion = Of(_motion);
    Stop();
    _animation =
        engine::Sequence(*this)
            .Append(engine::Fade(*_back, 0, motion.Clear.Seconds).Ease(motion.Clear.Curve))
            .Insert(0, engine::Fade(*_content, 0, motion.Vanish.Seconds).Ease(motion.Vanish.Curve))
            .Insert(0,
                engine::Scale(_content->GetNode(), motion.StartScale, motion.Shrink.Seconds)
                    .Ease(motion.Shrink.Curve))
            .Unscaled()
            // The popup must have its template's values again before the next animation, which may start
            // inside these callbacks.
            .OnComplete([this, hideLogic = std::move(hideLogic), onComplete = std::move(onComplete)] {
                EndHide();
                if (hideLogic) hideLogic();
                if (onComplete) onComplete();
            })
            .OnKill(engine::Guard(*this, [this] { EndHide(); }));
    _isHiding = true;
}

void QuellPopupAnimation::EndHide() {
    if (std::exchange(_isHiding, false)) Look(_backAlpha, 1, 1);
}

void QuellPopupAnimation::Stop() {
    if (!_animation.Active()) _backAlpha = _back->Color.A;
    engine::Kill(_animation);
}

void QuellPopupAnimation::Look(float backAlpha, float contentAlpha, float scale) {
    _back->SetColor(_back->Color.WithAlpha(backAlpha));
    _content->Alpha = contentAlpha;
    _content->GetNode().Scale = {scale, scale};
}

}  // namespace ui
