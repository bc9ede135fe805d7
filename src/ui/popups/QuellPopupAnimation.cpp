#include "ui/popups/QuellPopupAnimation.h"

#include "engine/scene/Node.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

#include <utility>

namespace ui {

namespace {

constexpr float BackAnimationDuration = 0.3f;
constexpr float ShowAnimationDuration = 0.4f;
constexpr float HideAnimationDuration = 0.2f;
constexpr float StartScale = 0.785f;
constexpr float Overshoot = 2;

}  // namespace

void QuellPopupAnimation::Fields(QuellPopupAnimation& self, engine::Visitor& visit) {
    visit("back", self._back);
    visit("content", self._content);
}

void QuellPopupAnimation::PlayShow(Callback showLogic, Callback onComplete) {
    Stop();
    Look(0, 0, StartScale);
    showLogic();
    const engine::Curve grow(engine::Ease::OutBack, Overshoot);
    _animation =
        engine::Sequence(*this)
            .Append(engine::Fade(*_back, _backAlpha, BackAnimationDuration).Ease(engine::Ease::InOutCirc))
            .Insert(0, engine::Fade(*_content, 1, ShowAnimationDuration).Ease(grow))
            .Insert(0, engine::Scale(_content->GetNode(), 1, ShowAnimationDuration).Ease(grow))
            .Unscaled()
            .OnComplete(std::move(onComplete));
}

void QuellPopupAnimation::PlayHide(Callback hideLogic, Callback onComplete) {
    Stop();
    const auto leave = [](engine::Tween tween) { return tween.Ease(engine::Ease::OutCubic); };
    _animation = engine::Sequence(*this)
                     .Append(leave(engine::Fade(*_back, 0, HideAnimationDuration)))
                     .Insert(0, leave(engine::Fade(*_content, 0, HideAnimationDuration)))
                     .Insert(0, leave(engine::Scale(_content->GetNode(), StartScale, HideAnimationDuration)))
                     .Unscaled()
                     .OnComplete([hideLogic = std::move(hideLogic), onComplete = std::move(onComplete)] {
                         if (hideLogic) hideLogic();
                         if (onComplete) onComplete();
                     })
                     // However it ends, the next show starts from the look of the template.
                     .OnKill(engine::Guard(*this, [this] { Look(_backAlpha, 1, 1); }));
}

void QuellPopupAnimation::Stop() {
    if (!_animation.Active()) _backAlpha = _back->Color.A;
    engine::Kill(_animation);
}

void QuellPopupAnimation::Look(float backAlpha, float contentAlpha, float scale) {
    _back->SetColor(_back->Color.WithAlpha(backAlpha));
    _content->Alpha = contentAlpha;
    _content->GetNode().Scale = {scale, scale, 1};
}

}  // namespace ui
