#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Masks.h"
#include "ui/windows/Transitions.h"

namespace ui {

/// Lets a phone window's content slide and darken.
class TransitionWindowBehaviour final : public engine::Component, public IAnimatedTransitionWindow {
public:
    void Fields(engine::Visitor& visit);

    engine::Rect* GetContent() const override { return _contentRect.Get(); }
    void PlayContentBlackoutFade(
        QuellTransitionType type, float duration, const engine::Curve& curve) override;
    void DisableBlackout() override;

private:
    engine::Ref<engine::Rect> _contentRect;
    engine::Ref<engine::Graphic> _contentBlackout;  // over the content
};

/// The floating panel of a tablet window.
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
    /// A panel that was shrunk under another one comes back at full size.
    void OnDisable() override;

private:
    engine::Ref<engine::Rect> _contentRect;
    engine::Ref<engine::CanvasGroup> _modalContentBlackoutCanvasGroup;
    engine::Ref<engine::CanvasGroup> _modalFullBlackoutCanvasGroup;
    engine::Ref<engine::Graphic> _background;  // dims the screen behind the panel
    engine::Ref<engine::ShapeMask> _mask;
};

}  // namespace ui
