#include "ui/popups/ToastController.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/sound/PlaybackController.h"

#include <utility>

namespace ui {

namespace {

constexpr float AnimationOffset = 142;  // units; the card begins to slide this far above its place
constexpr float Duration = 0.3f;
constexpr engine::Curve EaseCurve{0.64f, 0.04f, 0.35f, 1};

}  // namespace

void ToastController::Fields(engine::Visitor& visit) {
    VISIT(_title, _description, _closeButton, _canvasGroup);
}

void ToastController::OnCreate() {
    _closeButton->OnClick.Add(*this, [this] {
        Playback().PlaySound(SoundType::button_click);
        Hide();
    });
}

void ToastController::ShowFor(float seconds, engine::TextKey titleKey, engine::TextKey textKey) {
    _title->SetKey(std::move(titleKey));
    _description->SetKey(std::move(textKey));
    GetNode().SetActive(true);
    Slide(0, 1);
    _timer.Stop();
    _timer = engine::Run(*this, [this, seconds]() -> engine::Routine {
        co_await engine::RealSeconds(seconds);
        Hide();
    });
}

void ToastController::Hide(bool isAnimated) {
    _timer.Stop();
    Slide(isAnimated ? _canvasGroup->Alpha : 0, 0, [this] { GetNode().SetActive(false); });
}

void ToastController::OnDisable() {
    if (_timer.Running()) Hide(false);
}

// The card's alpha grows while it comes down. If the card has no room to move, it appears at once.
void ToastController::Slide(float fromAlpha, float toAlpha, Callback onComplete) {
    engine::Kill(_sequence);
    engine::Rect& rect = engine::RectOf(GetNode());
    if (!_startAnchoredPosition) _startAnchoredPosition = rect.Pos;
    const auto place = [&](float alpha) {
        return *_startAnchoredPosition + engine::Vec2{0, AnimationOffset * (1 - alpha)};
    };
    if (fromAlpha == toAlpha) {
        rect.Pos = place(toAlpha);
        _canvasGroup->Alpha = toAlpha;
        if (onComplete) onComplete();
        return;
    }
    _sequence =
        engine::Sequence(*this)
            .Append(engine::Move(rect, place(toAlpha), Duration).From(place(fromAlpha)).Ease(EaseCurve))
            .Join(engine::Fade(*_canvasGroup, toAlpha, Duration).From(fromAlpha).Ease(EaseCurve))
            .OnComplete(std::move(onComplete));
}

}  // namespace ui
