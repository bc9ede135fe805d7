#pragma once

#include "engine/draw/Graphic.h"
#include "engine/tween/Tween.h"
#include "ui/windows/WindowContract.h"

#include <optional>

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
    void FadeCover(float from, float to, float duration, const engine::Curve& ease, Callback onComplete);

    engine::Ref<engine::Graphic> _cover;
    float _fadeAlpha = 1;  // how opaque the cover gets
    float _duration = 0.2f;
    engine::Curve _ease = engine::Ease::InOutQuad;
    // The same for the way out, when the window closes. None: as on the way in.
    std::optional<float> _hideDuration;
    std::optional<engine::Curve> _hideEase;
    engine::Tween _animation;
};

}  // namespace ui
