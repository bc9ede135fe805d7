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
    VISIT(_cover, _fadeAlpha, _duration, _ease, _hideDuration, _hideEase);
}

void WindowFadeAnimation::PlayShow(Callback showLogic, Callback onComplete) {
    showLogic();
    _cover->GetNode().SetActive(true);
    if (const auto left = std::exchange(engine::Singleton<LeftIn>().Color, {})) _cover->SetColor(*left);
    FadeCover(_fadeAlpha, 0, _duration, _ease, std::move(onComplete));
}

void WindowFadeAnimation::PlayHide(Callback hideLogic, Callback onComplete) {
    auto done = [hideLogic = std::move(hideLogic), onComplete = std::move(onComplete)] {
        if (hideLogic) hideLogic();
        if (onComplete) onComplete();
    };
    FadeCover(0, _fadeAlpha, _hideDuration.value_or(_duration), _hideEase.value_or(_ease), std::move(done));
}

void WindowFadeAnimation::FadeCover(
    float from, float to, float duration, const engine::Curve& ease, Callback onComplete) {
    engine::Kill(_animation);
    _cover->GetNode().SetActive(true);
    _animation = engine::Fade(*_cover, to, duration)
                     .From(from)
                     .Ease(ease)
                     .OnComplete([this, onComplete = std::move(onComplete)] {
                         _cover->GetNode().SetActive(false);
                         if (onComplete) onComplete();
                     });
}

}  // namespace ui
