#include "ui/kit/PressableButton.h"

#include "ui/effects/Lip.h"
#include "ui/themes/ThemeManager.h"

#include <cmath>
#include <utility>

namespace ui {

namespace {

/// A color on the way from one to another. If one of them is transparent, the other one only fades: the
/// theme's `clear` is black, and would turn it gray on the way.
engine::Color Between(engine::Color from, engine::Color to, float share) {
    if (from.A == 0) from = to.WithAlpha(0);
    if (to.A == 0) to = from.WithAlpha(0);
    return engine::Lerp(from, to, share);
}

}  // namespace

void PressMotion::Fields(engine::Visitor& visit) {
    VISIT(Duration, DurationBack, PressedScale, Curve);
}

void PressableButton::Fields(engine::Visitor& visit) {
    Button::Fields(visit);
    VISIT(_face, _motion, _enableAnimations);
}

void PressableButton::OnCreate() {
    Themes().OnColorsChanged.Add(*this, [this] { Repaint(); });
}

void PressableButton::OnFeatureScope() {
    if (!_shown.empty()) Repaint();  // a button that was never shown has no colors yet
}

void PressableButton::OnState(engine::ButtonState state, bool isInstant) {
    if (!_enableAnimations) return Repaint();
    const bool wasPressed = std::exchange(_state, state) == engine::ButtonState::Pressed;
    const PressMotion motion = Motion();
    const float end = state == engine::ButtonState::Pressed ? 1 : 0;
    const float seconds = state == engine::ButtonState::Normal ? motion.DurationBack : motion.Duration;
    const bool goesBackFromHere = wasPressed && !ShowsShortPress();
    engine::Kill(_press, goesBackFromHere ? engine::Finish::None : engine::Finish::Complete);
    if (isInstant) {
        Press(end);
    } else {
        _press = engine::Value(*this, _pressed, end, seconds, [this](float share) { Press(share); })
                     .Ease(motion.Curve)
                     .Unscaled();
    }
    Repaint(isInstant ? 0 : seconds);
}

void PressableButton::Press(float share) {
    _pressed = share;
    engine::Node& face = _face ? *_face : GetNode();
    const float size = engine::Lerp(1.0f, Motion().PressedScale, share);
    face.Scale = {std::copysign(size, face.Scale.X), size};  // a mirrored face must stay mirrored
    if (Lip* lip = face.Get<Lip>()) lip->Sink(share);
}

void PressableButton::Repaint(float seconds) {
    engine::Kill(_fade, engine::Finish::Complete);
    const Look look = LookOf(_state);
    const auto paint = [this, from = _shown, look](float share) {
        _shown = look;
        for (std::size_t i = 0; i < from.size(); ++i) _shown[i] = Between(from[i], look[i], share);
        Paint(_shown);
    };
    if (seconds <= 0) return paint(1);
    _fade = engine::Value(*this, 0.0f, 1.0f, seconds, paint).Ease(Motion().Curve).Unscaled();
}

}  // namespace ui
