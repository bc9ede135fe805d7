#include "screens/game/LivesContent.h"

#include "core/container/ProjectContext.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"

namespace screens {

namespace {

// How long the animations of the hearts take, in seconds.
constexpr float Appear = 0.3f;
constexpr float AppearStep = 0.1f;  // each heart begins to appear this much later than the one before it
constexpr float Break = 0.6f;
constexpr float Fly = 1;

constexpr float HeartScale = 1.75f;
constexpr float BreakStrength = 10;
constexpr int BreakSwings = 3;

}  // namespace

void GameWindowLivesContentView::Fields(engine::Visitor& visit) {
    VISIT(_active, _inactive);
}

void GameWindowLivesContentView::ShowHeart(std::size_t place, bool isFull) {
    _active[place]->GetNode().SetActive(isFull);
    _inactive[place]->GetNode().SetActive(!isFull);
}

void GameWindowLivesContentView::SetLivesCount(std::size_t count) {
    _livesCount = count;
    for (std::size_t i = 0; i < _active.size(); ++i) ShowHeart(i, i < count);
}

void GameWindowLivesContentView::AnimateLosingHeart() {
    if (_livesCount == 0) return;
    const std::size_t place = --_livesCount;
    if (place >= _active.size()) return;
    engine::Shake(*_active[place]->GetNode().Parent(), Break, BreakStrength, BreakSwings)
        .OnComplete([this, place] { ShowHeart(place, place < _livesCount); });
}

void GameWindowLivesContentView::AnimateAddingHeart() {
    const std::size_t place = _livesCount++;
    if (place >= _active.size()) return;
    engine::Node& heart = _active[place]->GetNode();
    heart.SetActive(true);
    heart.SetWorldPosition({});
    engine::Move(engine::RectOf(heart), {}, Fly).Ease(engine::Ease::OutCubic).OnComplete([this, place] {
        ShowHeart(place, place < _livesCount);
    });
}

void GameWindowLivesContentView::Prepare() {
    for (const auto* hearts : {&_active, &_inactive}) {
        for (const auto& heart : *hearts) heart->GetNode().SetActive(false);
    }
}

engine::Tween GameWindowLivesContentView::AnimateAppear() {
    engine::Sequence appear(*this);
    for (std::size_t i = 0; i < _active.size(); ++i) {
        engine::Image& heart = i < _livesCount ? *_active[i] : *_inactive[i];
        const float start = AppearStep * static_cast<float>(i);
        appear.CallAt(start, [&heart] { heart.GetNode().SetActive(true); });
        appear.Insert(start,
            engine::Scale(heart.GetNode(), 1, Appear)
                .FromAtStart(engine::Vec2{HeartScale, HeartScale})
                .Ease(ui::DefaultCurve));
        appear.Insert(start, engine::Fade(heart, 1, Appear).FromAtStart(0).Ease(ui::DefaultCurve));
    }
    return appear;
}

// ---- Showing the number of hearts in the saved level

void GameWindowLivesContentController::OnInit(const std::any&) {
    _save = core::ProjectContext::GetInstance<gameplay::GameSaveDataManager>();
    View().SetLivesCount(_save->LivesRemaining());
}

void GameWindowLivesContentController::Follow() {
    _save->LivesRemainingChanged.Add(OnTop(), [this] { AnimateLivesChange(); });
    AnimateLivesChange();  // the number of hearts may have changed while another window was on top
}

void GameWindowLivesContentController::AnimateLivesChange() {
    const std::size_t lives = _save->LivesRemaining();
    while (View().LivesCount() > lives) View().AnimateLosingHeart();
    while (View().LivesCount() < lives) View().AnimateAddingHeart();
}

}  // namespace screens
