#include "screens/win/WinScreenAnimator.h"

#include "engine/input/ScrollView.h"
#include "engine/layout/LayoutPass.h"
#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"
#include "ui/themes/ThemedComponents.h"
#include "ui/windows/WindowFadeAnimation.h"

namespace screens {

namespace {

constexpr float FadeTime = 0.3f;
constexpr float ParticlesStart = 0.4f;
constexpr float FirstPartDuration = 1.45f;
constexpr float LandingTime = 0.6f;
constexpr float SheetTime = 0.4f;
constexpr float InitialPreviewScale = 1.78f;
constexpr float FloatingPreviewScale = 1.61f;

}  // namespace

void WinScreenAnimator::Fields(engine::Visitor& visit) {
    VISIT(_preview, _previewShadow, _previewFrame, _previewFront, _rays, _fade, _title, _buttons, _particles);
}

void WinScreenAnimator::AnimateBeforeInter(
    engine::Rect* sheet, const ui::Callback& showLogic, ui::Callback onComplete) {
    showLogic();
    engine::Kill(_sequence);
    Prepare();
    if (sheet) TakeSheet(*sheet);
    _sequence =
        engine::Sequence(*this)
            .Insert(0, engine::Fade(*_fade, 0, FadeTime).Ease(ui::DefaultCurve))
            .Insert(
                0, engine::Fade(*_preview->Get<engine::CanvasGroup>(), 1, FadeTime).Ease(ui::DefaultCurve))
            .Insert(0, engine::Scale(_preview->GetNode(), FloatingPreviewScale, FadeTime))
            .Wait(FirstPartDuration - FadeTime)
            .CallAt(FadeTime, [this] { _rays->SetActive(true); })
            .CallAt(ParticlesStart, [this] { ReleaseParticles(); })
            .OnComplete([this, onComplete = std::move(onComplete)] {
                // The card with the solved board is still larger than the scrolling view, which would cut it.
                // A canvas with its own order isn't cut.
                _preview->Order = 0;
                onComplete();
            });
}

void WinScreenAnimator::Prepare() {
    _particles->Stop();
    _particles->Clear();
    // A player who comes back from a card's screen may have scrolled down to that card.
    _preview->GetNode().InParents<engine::ScrollView>()->SetPosition({0, 1});
    _preview->Order = 1;
    _preview->Get<engine::CanvasGroup>()->Alpha = 0;
    _preview->GetNode().Scale = {InitialPreviewScale, InitialPreviewScale};
    _previewShadow->Alpha = 0;
    _rays->SetActive(false);  // the rays would be seen through the board
    // The animation begins with the plain color to which the game's window has faded.
    _fade->Get<ui::ThemedColor>()->SetColorKey("quellkit_common_screen_fade"_color);
    _fade->SetColor(_fade->Color.WithAlpha(1));
    _title->Alpha = _buttons->Alpha = 0;
    _buttons->BlocksTouches = false;  // buttons that can't be seen can't be tapped
}

// The sheet on which the level was played shrinks to the card. Without a sheet the card just appears.
void WinScreenAnimator::TakeSheet(engine::Rect& sheet) {
    engine::Node& preview = _preview->GetNode();
    // Twice: the buttons' height follows the height that the cards had in the layout before.
    engine::LayOutNow(engine::RectOf(preview));
    engine::LayOutNow(engine::RectOf(preview));
    _preview->Get<engine::CanvasGroup>()->Alpha = 1;
    preview.Scale = {FloatingPreviewScale, FloatingPreviewScale};

    engine::Rect& frame = engine::RectOf(_previewFrame->GetNode());
    const auto corners = sheet.WorldCorners();
    const engine::Vec2 low = preview.ToLocal(corners[0]);
    const engine::Vec2 high = preview.ToLocal(corners[2]);
    const engine::Box card = engine::RectOf(preview).Box();
    const engine::Vec2 size = high - low, middle = (low + high) / 2;
    engine::Move(frame, {}, SheetTime).From(middle - card.Center()).Ease(ui::DefaultCurve);
    engine::Resize(frame, {}, SheetTime).From(size - card.Size()).Ease(ui::DefaultCurve);
    engine::To(*_previewFrame, &engine::Image::Corner, _previewFrame->Corner, SheetTime)
        .From(sheet.Get<engine::Image>()->Corner / FloatingPreviewScale);
    engine::Fade(*_previewFront, 1, SheetTime).From(0).Ease(ui::DefaultCurve);
    engine::Destroy(sheet.GetNode());
}

void WinScreenAnimator::ReleaseParticles() {
    if (!HasConfetti) return;
    engine::Node& node = _particles->GetNode();
    const engine::Vec2 card = engine::RectOf(_preview->GetNode()).Size();
    const float scale = card.Y / engine::RectOf(node).Height();
    node.Scale = {scale, scale};
    // The confetti starts just behind the edge of the card. From the middle it would stay hidden behind the
    // card too long.
    _particles->ShapeScale = card * (0.93f * FloatingPreviewScale / scale);
    for (auto* below : node.AllBelow<engine::Particles>()) below->ShapeScale = _particles->ShapeScale;
    _particles->Play();
}

void WinScreenAnimator::AnimateAfterInter(ui::Callback onComplete) {
    engine::Kill(_sequence);
    _rays->SetActive(true);
    _buttons->BlocksTouches = true;
    _sequence = engine::Sequence(*this)
                    // The player may have come back from a screen for which this one had faded out.
                    .Join(engine::Fade(*_fade, 0, FadeTime).Ease(ui::DefaultCurve))
                    .Join(engine::Fade(*_title, 1, LandingTime).Ease(ui::DefaultCurve))
                    .Join(engine::Fade(*_buttons, 1, LandingTime).Ease(ui::DefaultCurve))
                    .Join(engine::Scale(_preview->GetNode(), 1, LandingTime).Ease(ui::DefaultCurve))
                    .Join(engine::Fade(*_previewShadow, 1, LandingTime).Ease(ui::DefaultCurve))
                    .OnComplete([this, onComplete = std::move(onComplete)] {
                        _preview->Order.reset();
                        onComplete();
                    });
}

void WinScreenAnimator::PlayHide(ui::Callback hideLogic, ui::Callback onComplete) {
    engine::Kill(_sequence);
    _particles->Stop();
    _particles->Clear();
    _fade->Get<ui::ThemedColor>()->SetColorKey("quellkit_winscreen_overlay_top"_color);
    ui::LeaveIn(*_fade);
    _sequence = engine::Fade(*_fade, 1, FadeTime)
                    .Ease(ui::DefaultCurve)
                    .OnComplete([hideLogic = std::move(hideLogic), onComplete = std::move(onComplete)] {
                        hideLogic();
                        if (onComplete) onComplete();
                    });
}

}  // namespace screens
