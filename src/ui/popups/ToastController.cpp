#include "ui/popups/ToastController.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/sound/PlaybackController.h"

#include <utility>

namespace ui {

namespace {

constexpr float AnimationOffset = 142;  // units; the card begins to slide this far above its place
constexpr float ToastTime = 0.3f;
constexpr engine::Curve EaseCurve{0.64f, 0.04f, 0.35f, 1};

}  // namespace

void ToastController::Fields(engine::Visitor& visit) {
    VISIT(_title, _description, _closeButton, _canvasGroup);
}

void ToastController::OnCreate() {
    _closeButton->OnClick.Add(*this, [this] {
        if (const Callback onClose = _onClose) return onClose();
        Playback().PlaySound(SoundType::button_click);
        PlayHide();
    });
}

void ToastController::ShowFor(
    float seconds, engine::TextKey titleKey, engine::TextKey textKey, Callback onClickEvent) {
    PlayShow({.OnClickEvent = std::move(onClickEvent)});
    _title->SetKey(std::move(titleKey));
    _description->SetKey(std::move(textKey));
    _timer = engine::Run(*this, [this, seconds]() -> engine::Routine {
        co_await engine::RealSeconds(seconds);
        PlayHide();
    });
}

void ToastController::PlayShow(ToastControllerSettings settings, Callback onComplete, bool needAnimation) {
    _timer.Stop();
    _onClose = std::move(settings.OnClickEvent);
    UseColors(std::move(settings.Feature));
    _title->SetText(std::move(settings.TitleText));
    _description->SetText(std::move(settings.DescriptionText));
    GetNode().SetActive(true);
    Slide(needAnimation ? 0 : 1, 1, std::move(onComplete));
}

void ToastController::PlayHide(Callback onComplete, bool needAnimation) {
    _timer.Stop();
    Slide(needAnimation ? _canvasGroup->Alpha : 0, 0, [this, onComplete = std::move(onComplete)] {
        GetNode().SetActive(false);  // first, because the function may show the next message
        if (onComplete) onComplete();
    });
}

void ToastController::UseColors(std::shared_ptr<const core::FeatureContent> feature) {
    if (!feature && !Get<core::FeatureScope>()) return;  // the card never had colors of its own
    const auto* window = core::FeatureScope::Of(*GetNode().Parent());
    if (!feature && window) feature = window->Content();
    GetNode().GetOrAdd<core::FeatureScope>().Use(std::move(feature));
}

void ToastController::OnDisable() {
    if (GetNode().Active()) PlayHide({}, false);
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
            .Append(engine::Move(rect, place(toAlpha), ToastTime).From(place(fromAlpha)).Ease(EaseCurve))
            .Join(engine::Fade(*_canvasGroup, toAlpha, ToastTime).From(fromAlpha).Ease(EaseCurve))
            .OnComplete(std::move(onComplete));
}

}  // namespace ui
