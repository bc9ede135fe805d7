#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Masks.h"
#include "ui/windows/Transitions.h"

namespace ui {

/// Lets the content of a phone window slide and become darker.
class TransitionWindowBehaviour final : public engine::Component, public IAnimatedTransitionWindow {
public:
    void Fields(engine::Visitor& visit);

    engine::Rect* GetContent() const override { return _contentRect.Get(); }
    void PlayContentBlackoutFade(
        QuellTransitionType type, float duration, const engine::Curve& curve) override;
    void DisableBlackout() override;

private:
    engine::Ref<engine::Rect> _contentRect;
    engine::Ref<engine::Graphic> _contentBlackout;  // the dark cover over the content
};

/// The panel of a tablet window.
class ModalWindowBehaviour final : public engine::Component, public IAnimatedModalWindow {
public:
    void Fields(engine::Visitor& visit);

    engine::Rect* GetContent() const override { return _contentRect.Get(); }
    void PlayBackgroundFade(QuellTransitionType type, float duration, const engine::Curve& curve) override;
    void SetBackground(bool isOn) override;
    void PlayModalFullBlackout(QuellTransitionType type, float duration, const engine::Curve& curve) override;
    void PlayModalContentBlackout(
        QuellTransitionType type, float duration, const engine::Curve& curve) override;
    void SetMask(bool isOn) override;
    /// Gives the panel its full size again, after another panel has covered it.
    void OnDisable() override;

private:
    engine::Ref<engine::Rect> _contentRect;
    engine::Ref<engine::CanvasGroup> _modalContentBlackoutCanvasGroup;
    engine::Ref<engine::CanvasGroup> _modalFullBlackoutCanvasGroup;
    engine::Ref<engine::Graphic> _background;  // makes the screen behind the panel darker
    engine::Ref<engine::ShapeMask> _mask;
};

}  // namespace ui
