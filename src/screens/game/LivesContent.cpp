#include "screens/game/LivesContent.h"

#include "core/container/ProjectContext.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "services/rewarded/RewardedFacade.h"
#include "ui/kit/Curves.h"

namespace screens {

namespace {

// How long the animations of the hearts take, in seconds.
constexpr float Appear = 0.3f;
constexpr float AppearStep = 0.1f;  // each heart begins to appear this much later than the one before it
constexpr float Break = 0.6f;
// The time until the lost heart is empty. It is a part of `Break`, because the lost level is reported while
// the heart still shakes.
constexpr float Drain = 0.25f;
constexpr float Arrive = 0.15f;  // seconds in which new hearts appear, before they fly to their places
constexpr float Fly = 0.7f;
constexpr float FlyStep = 0.12f;  // each heart starts this much later than the one before it

constexpr float HeartScale = 1.75f;
// The size of the hearts on the card of the popup that offers them, and their distance. Both follow from
// screens/rewarded/hearts.svg.
constexpr float CardScale = 48.0f / 26;
constexpr float CardStep = 62;
constexpr float BreakStrength = 10;
constexpr int BreakSwings = 3;

}  // namespace

void GameWindowLivesContentView::Fields(engine::Visitor& visit) {
    VISIT(_active, _inactive);
}

void GameWindowLivesContentView::ShowHeart(std::size_t place, bool isFull) {
    _active[place]->SetColor(_active[place]->Color.WithAlpha(1));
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
    if (place >= _active.size() || !_hasAppeared) return;
    engine::Image& heart = *_active[place];
    engine::Sequence lost(*this);
    _inactive[place]->GetNode().SetActive(true);
    lost.Append(engine::Shake(*heart.GetNode().Parent(), Break, BreakStrength, BreakSwings));
    lost.Join(engine::Fade(heart, 0, Drain).Ease(ui::DefaultCurve));
    lost.OnComplete([this, place] { ShowHeart(place, place < _livesCount); });
}

void GameWindowLivesContentView::AnimateAddingHeart(engine::Vec2 card) {
    const std::size_t place = _livesCount++;
    if (place >= _active.size()) return;
    engine::Image& heart = *_active[place];
    engine::Node& node = heart.GetNode();
    engine::Rect& rect = engine::RectOf(node);
    const float number = static_cast<float>(place);
    const float fromMiddle = number - static_cast<float>(_active.size() - 1) / 2;
    node.SetActive(true);
    node.SetWorldPosition(card);
    rect.Pos.X += fromMiddle * CardStep;
    const float start = Arrive + FlyStep * number;
    engine::Sequence(*this)
        .Insert(0, engine::Fade(heart, 1, Arrive).From(0))
        .Insert(start, engine::Move(rect, {}, Fly).Ease(engine::Ease::InOutCubic))
        .Insert(start,
            engine::Scale(node, 1, Fly)
                .From(engine::Vec2{CardScale, CardScale})
                .Ease(engine::Ease::InOutCubic))
        .OnComplete([this, place] { ShowHeart(place, place < _livesCount); });
}

void GameWindowLivesContentView::Prepare() {
    _hasAppeared = false;
    for (const auto* hearts : {&_active, &_inactive}) {
        for (const auto& heart : *hearts) heart->GetNode().SetActive(false);
    }
}

engine::Tween GameWindowLivesContentView::AnimateAppear() {
    _hasAppeared = true;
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
    core::ProjectContext::AddCallback<services::RewardedFacade>(*this, [this](auto& rewards) {
        rewards.RewardLeaves.Add(*this, [this](engine::Vec2 card) {
            while (View().LivesCount() < _save->LivesRemaining()) View().AnimateAddingHeart(card);
        });
    });
}

void GameWindowLivesContentController::Follow() {
    _save->LivesRemainingChanged.Add(OnTop(), [this] { AnimateLivesChange(); });
    AnimateLivesChange();  // the number of hearts may have changed while another window was on top
}

void GameWindowLivesContentController::AnimateLivesChange() {
    const std::size_t lives = _save->LivesRemaining();
    while (View().LivesCount() > lives) View().AnimateLosingHeart();
    if (View().LivesCount() < lives) View().SetLivesCount(lives);
}

}  // namespace screens
