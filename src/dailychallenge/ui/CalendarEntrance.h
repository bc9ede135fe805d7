#pragma once

#include "engine/draw/Image.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Tween.h"
#include "ui/windows/WindowContract.h"

namespace dailychallenge {

/// Shows and hides the calendar. It fades in, or opens as a growing hole around the star that was just won.
class CalendarEntrance final : public engine::Component,
                               public ui::IShowAnimation,
                               public ui::IHideAnimation {
public:
    void Fields(engine::Visitor& visit);

    /// Sets how the calendar appears next. With a star, it opens around the star. Without one, it fades in
    /// during this time; 0: at once.
    void Prepare(engine::Ref<engine::Node> star, float fadeSeconds, engine::Ease fadeEase);

    void PlayShow(ui::Callback showLogic, ui::Callback onComplete) override;
    void PlayHide(ui::Callback hideLogic, ui::Callback onComplete) override;

private:
    void OpenAround(const engine::Node& star, ui::Callback onComplete);

    engine::Ref<engine::Image> _fade;
    engine::Ref<engine::Rect> _hole, _cover;  // `_hole` shows the calendar, and `_cover` hides the rest

    engine::Ref<engine::Node> _star;
    float _fadeSeconds = 0;
    engine::Ease _fadeEase = engine::Ease::Linear;
    engine::Tween _animation;
};

}  // namespace dailychallenge
