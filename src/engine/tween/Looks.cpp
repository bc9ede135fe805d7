#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Material.h"
#include "engine/tween/Targets.h"

namespace engine {

Tween Fade(CanvasGroup& group, float alpha, float seconds) {
    return To(group, &CanvasGroup::Alpha, alpha, seconds);
}
Tween Fade(Graphic& graphic, float alpha, float seconds) {
    return To(graphic, alpha, seconds, [](Graphic& g) -> float& { return g.Color.A; });
}
Tween Recolor(Graphic& graphic, Color to, float seconds) {
    return To(graphic, &Graphic::Color, to, seconds);
}

Tween Recolor(
    const Tracked& owner, std::shared_ptr<Material> material, std::string name, Color to, float seconds) {
    return MakeTween(owner,
        typeid(owner),
        {[material, name] { return TweenValue(material->GetColor(name)); },
            [material, name](const TweenValue& value) { material->Set(name, value.As<Color>()); }},
        to,
        seconds);
}

}  // namespace engine
