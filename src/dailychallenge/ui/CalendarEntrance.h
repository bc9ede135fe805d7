#pragma once

#include "engine/draw/Image.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Tween.h"
#include "ui/windows/WindowContract.h"

namespace dailychallenge {

/// How the calendar comes into sight and goes: out of a plain screen, or out of the star that was just won.
class CalendarEntrance final : public engine::Component,
                               public ui::IShowAnimation,
                               public ui::IHideAnimation {
public:
    void Fields(engine::Visitor& visit);

    /// For the next time. Without a star it fades in so many seconds; 0: it is there at once.
    void Prepare(engine::Ref<engine::Node> star, float fadeSeconds, engine::Ease fadeEase);

    void PlayShow(ui::Callback showLogic, ui::Callback onComplete) override;
    void PlayHide(ui::Callback hideLogic, ui::Callback onComplete) override;

private:
    void OpenAround(const engine::Node& star, ui::Callback onComplete);

    engine::Ref<engine::Image> _fade;
    engine::Ref<engine::Rect> _hole, _cover;  // what lies around the hole

    engine::Ref<engine::Node> _star;
    float _fadeSeconds = 0;
    engine::Ease _fadeEase = engine::Ease::Linear;
    engine::Tween _animation;
};

}  // namespace dailychallenge
