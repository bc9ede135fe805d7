#include "screens/game/AppearingContent.h"

#include "engine/draw/CanvasGroup.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"

namespace screens {

namespace {

constexpr float Duration = 0.3f;
constexpr float FirstScale = 0.75f;

}  // namespace

void GameWindowAppearAnimatedElement::Prepare() {
    auto& group = GetNode().GetOrAdd<engine::CanvasGroup>();
    group.SetEnabled(true);
    group.Alpha = 0;
}

engine::Tween GameWindowAppearAnimatedElement::AnimateAppear() {
    auto& group = GetNode().GetOrAdd<engine::CanvasGroup>();
    return engine::Sequence(*this)
        .Join(engine::Scale(GetNode(), 1, Duration).From(engine::Vec2{FirstScale, FirstScale}).Ease(ui::Pop))
        .Join(engine::Fade(group, 1, Duration).Ease(ui::DefaultCurve))
        .OnComplete([&group] { group.SetEnabled(false); });
}

}  // namespace screens
