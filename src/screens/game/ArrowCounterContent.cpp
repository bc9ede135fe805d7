#include "screens/game/ArrowCounterContent.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/Delays.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "gameplay/board/GameController.h"
#include "gameplay/records/GameSaveDataManager.h"

#include <algorithm>
#include <string>

namespace screens {

namespace {

constexpr float Swell = 0.3f;  // seconds in which the counter grows, and in which it shrinks again
constexpr float SwellScale = 1.15f;
constexpr float NumberChange = 0.025f;
constexpr engine::Curve Soft{0.23f, 1.25f, 0.46f, 1};

}  // namespace

void GameWindowArrowCounterContentView::Fields(engine::Visitor& visit) {
    VISIT(_text);
}

void GameWindowArrowCounterContentView::SetCount(int count) {
    engine::Kill(_change);
    _text->GetNode().Scale = {1, 1};
    _text->SetText(std::to_string(count));
    KeepWidth();
}

void GameWindowArrowCounterContentView::KeepWidth() {
    // The width stays when the number has fewer digits, so that the text doesn't jump.
    core::DelayFrames(*this, [this] {
        auto& element = *Get<engine::LayoutElement>();
        element.Min.X = std::max(element.Min.X, engine::RectOf(GetNode()).Width());
    });
}

void GameWindowArrowCounterContentView::AnimateCountChange(int to) {
    engine::Kill(_change);
    engine::Node& label = _text->GetNode();
    _change = engine::Sequence(*this)
                  .Append(engine::Scale(label, SwellScale, Swell).FromAtStart(engine::Vec2{1, 1}).Ease(Soft))
                  .Append(engine::Scale(label, 1, Swell).Ease(Soft))
                  .CallAt(NumberChange, [this, to] { _text->SetText(std::to_string(to)); });
}

void GameWindowArrowCounterContentController::Follow() {
    auto& game = *core::ProjectContext::GetInstance<gameplay::GameController>();
    game.ModelChanged.Add(OnTop(), [this] { UpdateCount(true); });
    UpdateCount(true);
}

void GameWindowArrowCounterContentController::UpdateCount(bool isAnimated) {
    const gameplay::LevelData* level =
        core::ProjectContext::GetInstance<gameplay::GameSaveDataManager>()->Model();
    if (!level) return;
    const int left = static_cast<int>(level->Arrows.size()) - level->SolvedArrows();
    if (left == _count) return;
    _count = left;
    if (isAnimated) {
        View().AnimateCountChange(left);
    } else {
        View().SetCount(left);
    }
}

}  // namespace screens
