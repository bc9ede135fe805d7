#include "engine/draw/Graphic.h"
#include "engine/tween/Targets.h"

namespace engine {

Tween Fade(Graphic& graphic, float alpha, float seconds) {
    return To(
        graphic,
        alpha,
        seconds,
        [](Graphic& g) { return g.Color.A; },
        [](Graphic& g, float a) { g.SetColor(g.Color.WithAlpha(a)); });
}
Tween Recolor(Graphic& graphic, Color to, float seconds) {
    return To(
        graphic,
        to,
        seconds,
        [](Graphic& g) { return g.Color; },
        [](Graphic& g, Color color) { g.SetColor(color); });
}
Tween Retint(Graphic& graphic, Color to, float seconds) {
    return To(
        graphic,
        to,
        seconds,
        [](Graphic& g) { return g.Tint(); },
        [](Graphic& g, Color tint) { g.SetTint(tint); });
}

}  // namespace engine
