#include "dailychallenge/ui/CalendarEntrance.h"

#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"

#include <cmath>
#include <utility>

namespace dailychallenge {

namespace {

constexpr float HoleDuration = 0.6f;  // seconds in which the hole around the star grows over the whole screen

}  // namespace

void CalendarEntrance::Fields(engine::Visitor& visit) {
    VISIT(_fade, _hole, _cover);
}

void CalendarEntrance::Prepare(engine::Ref<engine::Node> star, float fadeSeconds, engine::Ease fadeEase) {
    _star = std::move(star);
    _fadeSeconds = fadeSeconds;
    _fadeEase = fadeEase;
}

void CalendarEntrance::PlayShow(ui::Callback showLogic, ui::Callback onComplete) {
    engine::Kill(_animation);
    _hole->GetNode().SetActive(false);
    _fade->GetNode().SetActive(false);
    showLogic();
    if (const engine::Node* star = _star.Get()) return OpenAround(*star, std::move(onComplete));
    if (_fadeSeconds > 0) {
        _fade->GetNode().SetActive(true);
        _animation = engine::Fade(*_fade, 0, _fadeSeconds).From(1).Ease(_fadeEase).OnComplete([this] {
            _fade->GetNode().SetActive(false);
        });
    }
    onComplete();  // the calendar can be used while it fades in
}

void CalendarEntrance::OpenAround(const engine::Node& star, ui::Callback onComplete) {
    engine::Node& hole = _hole->GetNode();
    hole.SetActive(true);
    hole.SetWorldPosition(star.WorldPosition());
    const engine::Vec2 screen = engine::RectOf(GetNode()).Size(), middle = _hole->Pos;
    // The calendar is seen through the hole, which grows until it reaches the farthest corner of the screen.
    // The cover hides the rest of the calendar, and is as large as the final hole.
    const float widest = 2 * std::hypot(screen.X / 2 + std::abs(middle.X), screen.Y / 2 + std::abs(middle.Y));
    _cover->SizeDelta = {widest, widest};
    _animation = engine::Resize(*_hole, {widest, widest}, HoleDuration)
                     .From(engine::RectOf(star).Size() * 0.9f)
                     .Ease(ui::DefaultCurve)
                     .OnComplete([&hole, onComplete = std::move(onComplete)] {
                         hole.SetActive(false);
                         onComplete();
                     });
}

void CalendarEntrance::PlayHide(ui::Callback hideLogic, ui::Callback onComplete) {
    engine::Kill(_animation);
    if (_fadeSeconds <= 0) {
        hideLogic();
        return onComplete();
    }
    _fade->GetNode().SetActive(true);
    _animation =
        engine::Fade(*_fade, 1, _fadeSeconds)
            .From(0)
            .Ease(_fadeEase)
            .OnComplete([this, hideLogic = std::move(hideLogic), onComplete = std::move(onComplete)] {
                _fade->GetNode().SetActive(false);
                hideLogic();
                onComplete();
            });
}

}  // namespace dailychallenge
