#include "ui/kit/PressableButton.h"

#include "engine/tween/Targets.h"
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
    const float seconds = isInstant                              ? 0
                          : state == engine::ButtonState::Normal ? _motion.DurationBack
                                                                 : _motion.Duration;
    engine::Kill(_press, engine::Finish::Complete);  // so that even the shortest tap is seen
    engine::Node& face = _face ? *_face : GetNode();
    const float size = state == engine::ButtonState::Pressed ? _motion.PressedScale : 1;
    // A mirrored face stays mirrored.
    const engine::Vec2 scale{std::copysign(size, face.Scale.X), size};
    _press = engine::Scale(face, scale, seconds).Ease(_motion.Curve).Unscaled();
    if (isInstant) engine::Kill(_press, engine::Finish::Complete);
    Repaint(seconds);
}

void PressableButton::Repaint(float seconds) {
    engine::Kill(_fade, engine::Finish::Complete);
    const Look look = LookOf(State());
    const auto paint = [this, from = _shown, look](float share) {
        _shown = look;
        for (std::size_t i = 0; i < from.size(); ++i) _shown[i] = engine::Lerp(from[i], look[i], share);
        Paint(_shown);
    };
    if (seconds <= 0) return paint(1);
    _fade = engine::Value(*this, 0.0f, 1.0f, seconds, paint).Ease(_motion.Curve).Unscaled();
}

}  // namespace ui
