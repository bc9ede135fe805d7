#include "ui/windows/WindowFadeAnimation.h"

#include "engine/tween/Targets.h"

#include <utility>

namespace ui {

void WindowFadeAnimation::Fields(WindowFadeAnimation& self, engine::Visitor& visit) {
    visit("cover", self._cover);
    visit("duration", self._duration);
}

void WindowFadeAnimation::PlayShow(Callback showLogic, Callback onComplete) {
    showLogic();
    FadeCover(1, 0, std::move(onComplete));
}

void WindowFadeAnimation::PlayHide(Callback hideLogic, Callback onComplete) {
    FadeCover(0, 1, [hideLogic = std::move(hideLogic), onComplete = std::move(onComplete)] {
        if (hideLogic) hideLogic();
        if (onComplete) onComplete();
    });
}

void WindowFadeAnimation::FadeCover(float from, float to, Callback onComplete) {
    engine::Kill(_animation);
    _cover->GetNode().SetActive(true);
    _animation = engine::Fade(*_cover, to, _duration)
                     .From(from)
                     .Ease(engine::Ease::InOutQuad)
                     .OnComplete([this, onComplete = std::move(onComplete)] {
                         _cover->GetNode().SetActive(false);
                         if (onComplete) onComplete();
                     });
}

}  // namespace ui
