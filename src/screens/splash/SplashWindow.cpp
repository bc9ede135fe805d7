#include "screens/splash/SplashWindow.h"

#include "core/container/ProjectContext.h"
#include "engine/run/Routine.h"
#include "engine/tween/Targets.h"
#include "gameplay/levels/CoreLevelsWrapper.h"
#include "ui/kit/Curves.h"

#include <utility>

namespace screens {

namespace {

// How long the game's mark appears, stays and vanishes, in seconds.
constexpr float FadeIn = 0.6f, Hold = 0.3f, FadeOut = 0.3f;
constexpr float StartScale = 1.35f;
constexpr float BreathScale = 1.05f;
constexpr float BreathTime = 1.1f;  // seconds in which the mark grows, and in which it shrinks again

bool AreLevelsLoaded() {
    const auto* levels = core::ProjectContext::GetInstance<gameplay::CoreLevelsWrapper>();
    return levels && levels->IsLevelsLoaded();
}

}  // namespace

void SplashWindowView::Fields(engine::Visitor& visit) {
    AbstractWindowView::Fields(visit);
    VISIT(_iconParent, _tracks, _enableAnimation);
}

void SplashWindowView::PlayShow(ui::Callback showLogic, ui::Callback onComplete) {
    showLogic();
    engine::Run(*this, [this, onComplete = std::move(onComplete)]() -> engine::Routine {
        if (_enableAnimation) {
            Appear();
            co_await engine::Seconds(FadeIn + Hold);
        }
        if (onComplete) onComplete();  // the window has appeared; the game may still load for long
        if (_isReady && !_isReady()) {
            Breathe();
            co_await engine::Until([this] { return _isReady(); });
        }
        if (_enableAnimation) {
            Disappear();
            co_await engine::Seconds(FadeOut);
        }
        if (_onOver) _onOver();
    });
}

void SplashWindowView::Appear() {
    _iconParent->GetNode().Scale = {StartScale, StartScale};
    engine::Fade(*_iconParent, 1, FadeIn).Ease(ui::DefaultCurve);
    engine::Scale(_iconParent->GetNode(), 1, FadeIn).Ease(ui::DefaultCurve);
}

void SplashWindowView::Breathe() {
    engine::Scale(_iconParent->GetNode(), BreathScale, BreathTime)
        .Ease(engine::Ease::InOutSine)
        .Loops(-1, engine::Loop::Yoyo)
        .Tag(this);
}

void SplashWindowView::Disappear() {
    engine::KillTagged(this);
    for (const auto& group : {_iconParent, _tracks}) {
        engine::Fade(*group, 0, FadeOut).Ease(ui::DefaultCurve);
    }
}

void SplashWindowController::OnShow(bool playAnimation, ui::Callback onComplete) {
    GetWindowView().SetReadiness([this] { return _onShowPerformed && AreLevelsLoaded(); });
    GetWindowView().SetOnOver([this] {
        if (const ui::Callback performed = std::exchange(_onShowPerformed, {})) performed();
    });
    AbstractWindowController::OnShow(playAnimation, std::move(onComplete));
}

}  // namespace screens
