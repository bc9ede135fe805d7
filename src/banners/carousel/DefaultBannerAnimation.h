#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/tween/Tween.h"
#include "ui/windows/WindowContract.h"

#include <utility>

namespace banners {

/// Shows and hides a banner that isn't in the menu's carousel, such as one on a feature's own screen. The
/// component is on the banner's node:
///
///     banner.GetOrAdd<banners::DefaultBannerAnimation>().Show();
///
/// The banner fades by its CanvasGroup, or by the first one below it. Without any, it appears without fading,
/// and disappears at once. Each new animation first ends the last one, whose callback is called then.
class DefaultBannerAnimation final : public engine::Component {
public:
    void Show(bool isAnimated = true, ui::Callback onDone = {}) { Turn(true, isAnimated, std::move(onDone)); }
    void Hide(bool isAnimated = true, ui::Callback onDone = {}) {
        Turn(false, isAnimated, std::move(onDone));
    }
    /// Exchanges one part of the banner for another one. `onChanged` is called while neither can be seen.
    void ChangeView(
        engine::Node& from, engine::Node& to, ui::Callback onChanged = {}, ui::Callback onDone = {});
    /// Ends the animation at once.
    void Finish() { engine::Kill(_animation, engine::Finish::Complete); }

private:
    void Turn(bool isShown, bool isAnimated, ui::Callback onDone);
    engine::CanvasGroup* Group() const;

    engine::Tween _animation;
};

}  // namespace banners
