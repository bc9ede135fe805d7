#include "events/postcard/cards/PostcardCell.h"

#include "engine/assets/Assets.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

#include <utility>

namespace events::postcard {

namespace {

constexpr float ArtSize = 80;  // units; the cell's template has this size

}  // namespace

void PostcardCell::Fields(engine::Visitor& visit) {
    PressableButton::Fields(visit);
    VISIT(_body, _group, _tile, _background, _dot, _next, _won);
    visit("ring", _ringTemplate);
}

void PostcardCell::Show(const CellState& state, const PostcardLook& look, float size) {
    _state = state;
    _look = &look;
    _body->GetNode().Scale = {size / ArtSize, size / ArtSize};
    GetNode().SetActive(!state.IsWon());
    if (state.IsWon()) return;
    SetInteractable(state.State != PostcardLevelState::Locked);
    _tile->SetSprite(look.Cell);
    ShowPicture(*_next, look.MarkNext);
    ShowPicture(*_won, look.MarkWon);
    for (const CellBackground& background : look.Backgrounds) {
        if (background.BackgroundId == state.BackgroundId && background.Template) {
            engine::Instantiate(*background.Template, _background.Get());
        }
    }
    if (state.Progress > 0) {
        _ring = *engine::Instantiate(*_ringTemplate, _background.Get()).Get<ui::RoundedProgressBar>();
        _ring->SetUnfinished(state.Progress);
    }
    Choose(false);
}

void PostcardCell::PaintCell(const CellColors& colors) {
    // Cells of an event's package may lack parts that only adorn them.
    const auto paint = [](auto* part, const engine::ColorKey& color) {
        if (part) part->SetColorKey(color);
    };
    paint(_tile->Get<ui::ThemedColor>(), colors.Tile);
    paint(_tile->Get<ui::Lip>(), colors.Lip);
    paint(_dot->Get<ui::ThemedColor>(), colors.Mark);
    if (!_ring) return;
    paint(_ring->Get<ui::ThemedColor>(), colors.Ring);
    for (auto* part : _ring->GetNode().AllBelow<ui::ThemedColor>()) part->SetColorKey(colors.Mark);
}

void PostcardCell::Choose(bool isChosen) {
    engine::Kill(_breath);
    PaintCell(isChosen ? _look->Selected : _look->ColorsOf(_state.Difficulty));
    _next->GetNode().SetActive(isChosen);
    _dot->SetActive(!isChosen);
    if (isChosen) Breathe();
}

void PostcardCell::Breathe() {
    constexpr float appearing = 0.25f;
    const float rest = _ring ? _look->IconInProgressScale : _look->IconUnlockedScale;
    engine::Node& mark = _next->GetNode();
    mark.Scale = {rest / 2, rest / 2};
    _breath = engine::Scale(mark, rest, appearing)
                  .Ease(engine::Ease::OutBack)
                  .Unscaled()
                  .OnComplete([this, &mark, rest] {
                      _breath = engine::Scale(
                          mark, rest * _look->SelectedAnimationScale, _look->SelectedAnimationDuration)
                                    .Ease(engine::Ease::InOutCubic)
                                    .Loops(-1, engine::Loop::Yoyo)
                                    .Unscaled();
                  });
}

void PostcardCell::ComeOff(ui::Callback done) {
    constexpr float stamped = 0.2f, rest = 0.25f, fall = 0.35f;
    constexpr float turn = -9, depth = 24, stampFrom = 1.5f, pressed = 0.93f;
    engine::Kill(_breath);
    SetInteractable(false);
    PaintCell(_look->Selected);
    _dot->SetActive(false);
    _next->GetNode().SetActive(false);
    if (_ring) _ring->GetNode().SetActive(false);
    engine::Node& mark = _won->GetNode();
    mark.SetActive(true);
    mark.Scale = {stampFrom, stampFrom};
    GetNode().SetLast();  // in front of the other cells
    engine::Sequence(*this)
        .Unscaled()
        .Append(engine::Scale(mark, 1, stamped).Ease(engine::Ease::OutBack))
        .Insert(stamped / 2, engine::Scale(_tile->GetNode(), pressed, stamped / 2))
        .Insert(stamped, engine::Scale(_tile->GetNode(), 1, rest / 2))
        .Insert(stamped + rest, engine::Rotate(_body->GetNode(), turn, fall).Ease(engine::Ease::InQuad))
        .Insert(stamped + rest, engine::MoveY(*_body, -depth, fall).Ease(engine::Ease::InQuad))
        // The cell fades only after it has begun to fall.
        .Insert(stamped + rest,
            engine::To(*_group, &engine::CanvasGroup::Alpha, 0.f, fall).Ease(engine::Ease::InQuart))
        .OnKill(ui::SureCompletion(std::move(done)))
        .OnComplete([this] { GetNode().SetActive(false); });
}

}  // namespace events::postcard
