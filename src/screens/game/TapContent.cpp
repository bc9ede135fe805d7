#include "screens/game/TapContent.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"

namespace screens {

void GameTapView::Fields(engine::Visitor& visit) {
    VISIT(_innerCircle, _outerCircle);
}

engine::Tween GameTapView::Animate() {
    GetNode().SetActive(true);
    return engine::Sequence(*this)
        .Join(engine::Fade(*_innerCircle, 0, 0.2f).From(0.35f).Ease(ui::DefaultCurve))
        .Join(engine::Fade(*_outerCircle, 0, 0.3f).From(0.1f).Ease(ui::DefaultCurve))
        .Join(engine::Scale(_outerCircle->GetNode(), 3.3f, 0.3f)
                  .From(engine::Vec2{1, 1})
                  .Ease(ui::DefaultCurve))
        .OnComplete([this] { GetNode().SetActive(false); });
}

void GameWindowTapContentView::Fields(engine::Visitor& visit) {
    VISIT(_tap, _gestureHandler);
}

void GameWindowTapContentView::ShowTap(engine::Vec2 position) {
    // Finished rings are kept for the next taps.
    engine::Node* free = nullptr;
    for (const auto& ring : GetNode().Children()) {
        if (!ring->Active()) free = ring.get();
    }
    engine::Node& ring = free ? *free : engine::Instantiate(*_tap, &GetNode());
    ring.SetPosition(position);
    ring.Get<GameTapView>()->Animate();
}

void GameWindowTapContentController::Follow() {
    View().Gestures().OnClick.Add(OnTop(), [this](engine::Vec2 position) { View().ShowTap(position); });
}

}  // namespace screens
