#include "ui/kit/PressableButton.h"

#include "ui/themes/ThemeManager.h"

#include <cmath>

namespace ui {

void PressMotion::Fields(PressMotion& self, engine::Visitor& visit) {
    visit("duration", self.Duration);
    visit("durationBack", self.DurationBack);
    visit("pressedScale", self.PressedScale);
    visit("curve", self.Curve);
}

void PressableButton::Fields(PressableButton& self, engine::Visitor& visit) {
    Button::Fields(self, visit);
    visit("face", self._face);
    visit("motion", self._motion);
}

void PressableButton::OnCreate() {
    Themes().OnThemeChanged.Add(*this, [this] { Repaint(); });
}

void PressableButton::OnState(engine::ButtonState state, bool isInstant) {
    const float seconds = state == engine::ButtonState::Normal ? _motion.DurationBack : _motion.Duration;
    Show(state, isInstant ? 0 : seconds);
}

void PressableButton::Repaint(float seconds) {
    Show(State(), seconds);
}

void PressableButton::Show(engine::ButtonState state, float seconds) {
    engine::Kill(_change, engine::Finish::Complete);  // so that even the shortest tap is seen
    engine::Node& face = _face ? *_face : GetNode();
    const float size = state == engine::ButtonState::Pressed ? _motion.PressedScale : 1;
    // A mirrored face stays mirrored.
    const engine::Vec3 scale{std::copysign(size, face.Scale.X), size, 1};
    const Look look = LookOf(state);
    const auto apply = [this, &face, fromScale = face.Scale, scale, from = _shown, look](float share) {
        face.Scale = engine::Lerp(fromScale, scale, share);
        _shown = look;
        for (std::size_t i = 0; i < from.size(); ++i) _shown[i] = engine::Lerp(from[i], look[i], share);
        Paint(_shown);
    };
    if (seconds <= 0) return apply(1);
    _change = engine::Value(*this, 0.0f, 1.0f, seconds, apply).Ease(_motion.Curve).Unscaled();
}

}  // namespace ui
