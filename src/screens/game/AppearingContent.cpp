#include "screens/game/AppearingContent.h"

#include "engine/draw/CanvasGroup.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"

namespace screens {

namespace {

constexpr float Duration = 0.3f;
constexpr float FirstScale = 0.75f;
constexpr engine::Curve FadeCurve{0.25f, 0.1f, 0.25f, 0.1f};  // ends fast, unlike ui::DefaultCurve

void Vanish(const engine::Component& part) {
    auto& group = part.GetNode().GetOrAdd<engine::CanvasGroup>();
    group.SetEnabled(true);
    group.Alpha = 0;
}

}  // namespace

void GameWindowAppearAnimatedElement::Prepare() {
    Vanish(*this);
}

engine::Tween GameWindowAppearAnimatedElement::AnimateAppear() {
    auto& group = GetNode().GetOrAdd<engine::CanvasGroup>();
    engine::Sequence appear(*this);
    // Nodes grow around their pivot. If that isn't the middle, the part also moves, and its middle rests.
    auto& rect = engine::RectOf(GetNode());
    const engine::Vec2 toMiddle = (engine::Vec2{0.5f, 0.5f} - rect.Pivot) * rect.Size() * (1 - FirstScale);
    if (toMiddle != engine::Vec2{}) {
        appear.Join(engine::Move(rect, rect.Pos, Duration).From(rect.Pos + toMiddle).Ease(ui::Pop));
    }
    return appear
        .Join(engine::Scale(GetNode(), 1, Duration).From(engine::Vec2{FirstScale, FirstScale}).Ease(ui::Pop))
        .Join(engine::Fade(group, 1, Duration).Ease(ui::DefaultCurve))
        .OnComplete([&group] { group.SetEnabled(false); });
}

void GameWindowFadeInAnimatedElement::Prepare() {
    Vanish(*this);
}

engine::Tween GameWindowFadeInAnimatedElement::AnimateAppear() {
    return engine::Fade(GetNode().GetOrAdd<engine::CanvasGroup>(), 1, Duration).Ease(FadeCurve);
}

}  // namespace screens
