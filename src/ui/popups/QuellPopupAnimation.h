#pragma once

#include "engine/base/EnumNames.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Graphic.h"
#include "engine/tween/Tween.h"
#include "ui/windows/WindowContract.h"

namespace ui {

enum class PopupMotion { Spring, Soft };
engine::InCamelCase Names(PopupMotion);

/// Lets a popup grow in its place while the screen behind it becomes darker. The component is on the
/// template's root, beside the window.
class QuellPopupAnimation final : public engine::Component, public IShowAnimation, public IHideAnimation {
public:
    void Fields(engine::Visitor& visit);

    void PlayShow(Callback showLogic, Callback onComplete) override;
    void PlayHide(Callback hideLogic, Callback onComplete) override;

private:
    void EndHide();
    void Stop();
    void Look(float backAlpha, float contentAlpha, float scale);

    engine::Ref<engine::Graphic> _back;  // makes the screen behind it darker
    engine::Ref<engine::CanvasGroup> _content;
    PopupMotion _motion = PopupMotion::Spring;
    engine::Tween _animation;
    bool _isHiding = false;
    float _backAlpha = 1;  // the alpha of `_back` while nothing moves
};

}  // namespace ui
