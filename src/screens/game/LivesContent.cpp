#include "screens/game/LivesContent.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"

namespace screens {

namespace {

// Seconds.
constexpr float Appear = 0.3f;
constexpr float AppearStep = 0.1f;  // from heart to heart
constexpr float Break = 0.6f;
constexpr float Drain = 0.2f;  // the last part of it
constexpr float Fly = 1;

constexpr float FirstScale = 1.75f;
constexpr float BreakStrength = 10;
constexpr int BreakSwings = 3;

}  // namespace

void GameWindowLivesContentView::Fields(GameWindowLivesContentView& self, engine::Visitor& visit) {
    visit("active", self._active);
    visit("inactive", self._inactive);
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
    lost.Append(engine::Shake(heart.GetNode(), Break, BreakStrength, BreakSwings));
    lost.CallAt(Break - Drain, [this, place] { _inactive[place]->GetNode().SetActive(true); });
    lost.Insert(Break - Drain, engine::Fade(heart, 0, Drain).Ease(ui::DefaultCurve));
    lost.OnComplete([this, place] { ShowHeart(place, place < _livesCount); });
}

void GameWindowLivesContentView::AnimateAddingHeart() {
    const std::size_t place = _livesCount++;
    if (place >= _active.size()) return;
    engine::Image& heart = *_active[place];
    heart.GetNode().SetActive(true);
    heart.GetNode().SetWorldPosition({});  // the middle of the screen
    engine::Move(engine::RectOf(heart.GetNode()), {}, Fly)
        .Ease(engine::Ease::OutCubic)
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
                .FromAtStart(engine::Vec2{FirstScale, FirstScale})
                .Ease(ui::DefaultCurve));
        appear.Insert(start, engine::Fade(heart, 1, Appear).FromAtStart(0).Ease(ui::DefaultCurve));
    }
    return appear;
}

// ---- Following the save

GameWindowLivesContentController::GameWindowLivesContentController(
    GameWindowLivesContentView& view, gameplay::GameSaveDataManager& save)
    : AbstractWindowContentController(view), _save(save) {
    view.SetLivesCount(save.LivesRemaining());
}

void GameWindowLivesContentController::OnSubscribe() {
    _save.LivesRemainingChanged.Add(*this, &GameWindowLivesContentController::AnimateLivesChange);
    AnimateLivesChange();  // a second chance gives lives without a word
}

void GameWindowLivesContentController::OnUnsubscribe() {
    _save.LivesRemainingChanged.RemoveAll(*this);
}

void GameWindowLivesContentController::AnimateLivesChange() {
    const std::size_t lives = _save.LivesRemaining();
    while (View->LivesCount() > lives) View->AnimateLosingHeart();
    while (View->LivesCount() < lives) View->AnimateAddingHeart();
}

}  // namespace screens
