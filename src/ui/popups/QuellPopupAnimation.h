#pragma once

#include "engine/base/EnumNames.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Graphic.h"
#include "engine/tween/Tween.h"
#include "ui/windows/WindowContract.h"

#include <array>

namespace ui {

enum class PopupMotion { Spring, Soft };
engine::InCamelCase Names(PopupMotion);

/// A popup grows in place while the screen behind it dims. Put it beside the window on the template's root.
class QuellPopupAnimation final : public engine::Component, public IShowAnimation, public IHideAnimation {
public:
    void Fields(engine::Visitor& visit);

    void PlayShow(Callback showLogic, Callback onComplete) override;
    void PlayHide(Callback hideLogic, Callback onComplete) override;

private:
    void EndHide();
    void Stop();
    void Look(float backAlpha, float contentAlpha, float scale);

    engine::Ref<engine::Graphic> _back;  // dims what is behind
    engine::Ref<engine::CanvasGroup> _content;
    PopupMotion _motion = PopupMotion::Spring;
    engine::Tween _animation;
    bool _isHiding = false;
    float _backAlpha = 1;  // while nothing moves
};

}  // namespace ui
