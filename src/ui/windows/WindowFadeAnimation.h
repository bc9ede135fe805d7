#pragma once

#include "engine/draw/Graphic.h"
#include "engine/tween/Tween.h"
#include "ui/windows/WindowContract.h"

namespace ui {

/// A screen that sinks into a feature's color instead of the usual one says so: the next window rises from
/// it.
void LeaveIn(const engine::Graphic& cover);

/// Windows that change places through a plain color: the old one sinks into its cover, the new one rises from
/// it. What lies above the cover, such as the tab bar, stands still. Put it on the window's root.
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
