#pragma once

#include "engine/draw/Canvas.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Image.h"
#include "engine/draw/Particles.h"
#include "engine/tween/Sequence.h"
#include "ui/windows/WindowContract.h"

namespace screens {

/// The animation of a win. First the solved board is large, while the plain color behind it fades away. Then
/// an ad may open. After it the board becomes smaller and lands between its rays, and title and buttons
/// appear.
class WinScreenAnimator final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void AnimateBeforeInter(engine::Rect* sheet, const ui::Callback& showLogic, ui::Callback onComplete);
    void AnimateAfterInter(ui::Callback onComplete);
    void PlayHide(ui::Callback hideLogic, ui::Callback onComplete);

    bool HasConfetti = true;

private:
    void Prepare();
    void TakeSheet(engine::Rect& sheet);
    void ReleaseParticles();

    // The card with the solved board. At first it is drawn above `_fade`, the plain color that covers the
    // screen.
    engine::Ref<engine::Canvas> _preview;
    engine::Ref<engine::CanvasGroup>
        _previewShadow;  // the card's shadow; hidden until the card lies on the screen
    engine::Ref<engine::Image> _previewFrame;
    engine::Ref<engine::CanvasGroup>
        _previewFront;  // what lies on the card: the board's picture, and a day's star
    engine::Ref<engine::Node> _rays;
    engine::Ref<engine::Graphic> _fade;
    engine::Ref<engine::CanvasGroup> _title, _buttons;
    engine::Ref<engine::Particles> _particles;
    engine::Tween _sequence;
};

}  // namespace screens
