#include "ui/windows/TransitionWindows.h"

#include "core/runtime/ScreenUtils.h"
#include "engine/tween/Targets.h"

namespace ui {

namespace {

// Fades a dark cover in or out. Afterwards the cover has its own alpha again and is hidden, unless it must
// stay.
void FadeCover(engine::Graphic* cover,
    QuellTransitionType type,
    float duration,
    const engine::Curve& curve,
    bool staysAtEnd) {
    if (!cover) return;
    engine::KillTagged(cover);         // a cover that is still fading gets its own alpha back first
    cover->GetNode().SetActive(true);  // the theme sets the cover's color only when it is active
    const float alpha = cover->Color.A;
    const bool isForward = type == QuellTransitionType::Forward;
    if (isForward) cover->SetColor(cover->Color.WithAlpha(0));
    engine::Fade(*cover, isForward ? alpha : 0, duration)
        .Ease(curve)
        .Unscaled()
        .Tag(cover)
        .OnKill([cover = engine::Ref(*cover), alpha, staysAtEnd] {
            if (!cover) return;
            cover->SetColor(cover->Color.WithAlpha(alpha));
            cover->GetNode().SetActive(staysAtEnd);
        });
}

engine::Tween FadeGroup(
    engine::CanvasGroup& group, QuellTransitionType type, float duration, const engine::Curve& curve) {
    const float end = type == QuellTransitionType::Forward ? 1.0f : 0.0f;
    return engine::To(group, &engine::CanvasGroup::Alpha, end, duration).From(1 - end).Ease(curve).Unscaled();
}

}  // namespace

void TransitionWindowBehaviour::Fields(engine::Visitor& visit) {
    VISIT(_contentRect, _contentBlackout);
}

void TransitionWindowBehaviour::PlayContentBlackoutFade(
    QuellTransitionType type, float duration, const engine::Curve& curve) {
    FadeCover(_contentBlackout.Get(), type, duration, curve, false);
}

void TransitionWindowBehaviour::DisableBlackout() {
    if (auto* cover = _contentBlackout.Get()) cover->GetNode().SetActive(false);
}

void ModalWindowBehaviour::Fields(engine::Visitor& visit) {
    VISIT(_contentRect, _modalContentBlackoutCanvasGroup, _modalFullBlackoutCanvasGroup, _background, _mask);
}

void ModalWindowBehaviour::PlayBackgroundFade(
    QuellTransitionType type, float duration, const engine::Curve& curve) {
    const bool stays = type == QuellTransitionType::Forward && core::ScreenUtils::IsTablet();
    FadeCover(_background.Get(), type, duration, curve, stays);
}

void ModalWindowBehaviour::SetBackground(bool isOn) {
    if (auto* background = _background.Get()) background->GetNode().SetActive(isOn);
}

void ModalWindowBehaviour::PlayModalFullBlackout(
    QuellTransitionType type, float duration, const engine::Curve& curve) {
    if (auto* group = _modalFullBlackoutCanvasGroup.Get()) FadeGroup(*group, type, duration, curve);
}

void ModalWindowBehaviour::PlayModalContentBlackout(
    QuellTransitionType type, float duration, const engine::Curve& curve) {
    auto* group = _modalContentBlackoutCanvasGroup.Get();
    if (!group) return;
    FadeGroup(*group, type, duration, curve).OnComplete([group] { group->Alpha = 0; });
}

void ModalWindowBehaviour::SetMask(bool isOn) {
    auto* mask = _mask.Get();
    if (!mask) return;
    mask->SetEnabled(isOn);
    // The graphic that gives the mask its shape. While the mask is off, the graphic is off, too, because it
    // would be drawn as a picture.
    mask->Get<engine::Graphic>()->SetEnabled(isOn);
}

void ModalWindowBehaviour::OnDisable() {
    if (auto* content = _contentRect.Get()) content->GetNode().Scale = {1, 1};
    if (auto* group = _modalContentBlackoutCanvasGroup.Get()) group->Alpha = 0;
    if (auto* group = _modalFullBlackoutCanvasGroup.Get()) group->Alpha = 0;
}

}  // namespace ui
