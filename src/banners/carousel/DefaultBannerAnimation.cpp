#include "banners/carousel/DefaultBannerAnimation.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

#include <cmath>

namespace banners {

namespace {

constexpr float BannerFadeTime = 0.8f;
constexpr engine::Vec2 BannerStartScale{1.3f, 1.3f};

}  // namespace

void DefaultBannerAnimation::Turn(bool isShown, bool isAnimated, ui::Callback onDone) {
    Finish();
    engine::CanvasGroup* group = Group();
    auto end = [this, isShown, group = engine::Ref(group), onDone = std::move(onDone)] {
        if (group) {
            group->Alpha = isShown ? 1 : 0;
            group->BlocksTouches = true;
        }
        // A banner that isn't mirrored together with its window has a negative scale, which must stay.
        if (isShown) GetNode().Scale = {std::copysign(1.0f, GetNode().Scale.X), 1};
        GetNode().SetActive(isShown);
        if (onDone) onDone();
    };
    const bool canMove = isShown || group;
    if (!isAnimated || !canMove || GetNode().Active() == isShown) return end();
    GetNode().SetActive(true);
    engine::Sequence turn(*this);
    if (isShown) {
        turn.Append(
            engine::Scale(GetNode(), 1, BannerFadeTime).From(BannerStartScale).Ease(engine::Ease::InOutQuad));
    }
    if (group) {
        group->BlocksTouches = false;
        turn.Insert(0,
            engine::Fade(*group, isShown ? 1 : 0, BannerFadeTime)
                .From(isShown ? 0 : 1)
                .Ease(engine::Ease::InOutQuad));
    }
    _animation = turn.Unscaled().OnComplete(std::move(end));
}

void DefaultBannerAnimation::ChangeView(
    engine::Node& from, engine::Node& to, ui::Callback onChanged, ui::Callback onDone) {
    if (to.Active() && !from.Active()) {
        if (onDone) onDone();
        return;
    }
    Finish();
    const auto change = [from = engine::Ref(from), to = engine::Ref(to), onChanged = std::move(onChanged)] {
        if (from) from->SetActive(false);
        if (to) to->SetActive(true);
        if (onChanged) onChanged();
    };
    engine::CanvasGroup& group = Group() ? *Group() : GetNode().Add<engine::CanvasGroup>();
    _animation =
        engine::Sequence(*this)
            .Append(
                engine::Fade(group, 0, BannerFadeTime).From(1).Ease(engine::Ease::Linear).OnComplete(change))
            .Append(engine::Fade(group, 1, BannerFadeTime).Ease(engine::Ease::Linear))
            .Unscaled()
            .OnComplete(std::move(onDone));
}

engine::CanvasGroup* DefaultBannerAnimation::Group() const {
    auto* own = GetNode().Get<engine::CanvasGroup>();
    return own ? own : GetNode().Below<engine::CanvasGroup>();
}

}  // namespace banners
