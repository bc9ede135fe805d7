#include "engine/draw/Fades.h"

#include "engine/base/Clock.h"

namespace engine {

void TintFades::Start(Graphic& graphic, Color target, float seconds, bool isUnscaled) {
    std::erase_if(_fades, [&](const Fade& fade) { return fade.Graphic == &graphic; });
    if (seconds <= 0) {
        graphic.SetTint(target);
    } else {
        _fades.push_back({graphic, graphic.Tint(), target, seconds, 0, isUnscaled});
    }
}

void TintFades::Advance() {
    for (Fade& fade : _fades) {
        Graphic* graphic = fade.Graphic.Get();
        if (!graphic) continue;
        fade.Passed += fade.IsUnscaled ? Clock().UnscaledDt : Clock().Dt;
        graphic->SetTint(Lerp(fade.From, fade.To, Clamp01(fade.Passed / fade.Seconds)));
    }
    std::erase_if(_fades, [](const Fade& fade) { return !fade.Graphic || fade.Passed >= fade.Seconds; });
}

}  // namespace engine
