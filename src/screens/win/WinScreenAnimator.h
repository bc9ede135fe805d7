#pragma once

#include "engine/draw/Canvas.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Image.h"
#include "engine/draw/Particles.h"
#include "engine/tween/Sequence.h"
#include "ui/windows/WindowContract.h"

namespace screens {

/// A win spreads outwards. First the solved board stands large before a light that turns warm; an ad may come
/// then. Afterwards the board lands on its rays, and title and buttons appear. A tap cuts short what is only
/// celebration.
class WinScreenAnimator final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void AnimateBeforeInter(engine::Rect* sheet, const ui::Callback& showLogic, ui::Callback onComplete);
    void AnimateAfterInter(ui::Callback onComplete);
    /// Back from another screen: it stands as it did.
    void PlayReturn(const ui::Callback& showLogic, ui::Callback onComplete);
    /// Not while an ad may still open.
    void LetGoOn(bool mayGoOn);
    void PlayHide(ui::Callback hideLogic, ui::Callback onComplete);

    bool HasConfetti = true;

private:
    void Prepare();
    void TakeSheet(engine::Rect& sheet);
    void ReleaseParticles();

    engine::Ref<engine::Canvas> _preview;         // lies above the fade until the light is warm
    engine::Ref<engine::Graphic> _previewShadow;  // what floats has none
    engine::Ref<engine::Image> _previewFrame;
    engine::Ref<engine::Graphic> _previewPicture;
    engine::Ref<engine::Node> _rays;
    engine::Ref<engine::Graphic> _fade;
    engine::Ref<engine::CanvasGroup> _title, _buttons;
    engine::Ref<engine::Particles> _particles;
    engine::Tween _sequence;
};

}  // namespace screens
