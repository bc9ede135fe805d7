#pragma once

#include "engine/draw/Graphic.h"
#include "engine/tween/Tween.h"
#include "ui/windows/WindowContract.h"

namespace ui {

/// Keeps the color to which a screen has faded, if it is a feature's own color. The next window then appears
/// from the same color.
void LeaveIn(const engine::Graphic& cover);

/// Changes windows through a plain color: the old window fades into its cover, and the new one appears from
/// its own. Parts above the cover, such as the tab bar, stay visible. The component is on the window's root.
class WindowFadeAnimation final : public engine::Component, public IShowAnimation, public IHideAnimation {
public:
    void Fields(engine::Visitor& visit);

    void PlayShow(Callback showLogic, Callback onComplete) override;
    void PlayHide(Callback hideLogic, Callback onComplete) override;

private:
    void FadeCover(float from, float to, Callback onComplete);

    engine::Ref<engine::Graphic> _cover;
    float _duration = 0.2f;
    engine::Tween _animation;
};

}  // namespace ui
