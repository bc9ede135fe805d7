#include "ui/windows/WindowFadeAnimation.h"

#include "core/runtime/FeatureScope.h"
#include "engine/base/Singletons.h"
#include "engine/tween/Targets.h"

#include <optional>
#include <utility>

namespace ui {

namespace {

struct LeftIn {
    std::optional<engine::Color> Color;  // the color of the last screen; none: the usual color
};

}  // namespace

void LeaveIn(const engine::Graphic& cover) {
    const auto* scope = core::FeatureScope::Of(cover.GetNode());
    auto& left = engine::Singleton<LeftIn>().Color;
    left.reset();
    if (scope && scope->Content()) left = cover.Color.WithAlpha(1);
}

void WindowFadeAnimation::Fields(engine::Visitor& visit) {
    VISIT(_cover, _duration);
}

void WindowFadeAnimation::PlayShow(Callback showLogic, Callback onComplete) {
    showLogic();
    _cover->GetNode().SetActive(true);
    if (const auto left = std::exchange(engine::Singleton<LeftIn>().Color, {})) _cover->SetColor(*left);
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
