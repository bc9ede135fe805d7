#include "events/postcard/cards/Postcard.h"

#include "engine/assets/Assets.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "events/postcard/cards/CardAnimation.h"

#include <cmath>
#include <string>
#include <utility>

namespace events::postcard {

namespace {

constexpr float ArtSide = 320;  // units; the card's template has this size
constexpr float FadeTime = 0.33f, FadedCard = 0.2f;

engine::Tween Fade(engine::CanvasGroup& group, float alpha) {
    return engine::To(group, &engine::CanvasGroup::Alpha, alpha, FadeTime).Unscaled();
}

}  // namespace

void Postcard::Fields(engine::Visitor& visit) {
    VISIT(
        _group, _size, _leap, _picture, _locked, _stamp, _stampGroup, _grid, _burst, _counter, _count, _cell);
}

void Postcard::Show(const CardState& card, const CardLook& own, const PostcardLook& look) {
    _card = card;
    _look = &look;
    const bool isLocked = card.State == StageState::Locked;
    _locked->SetSprite(look.Locked);
    _locked->GetNode().SetActive(isLocked);
    _picture->SetSprite(own.Picture);
    _picture->GetNode().SetActive(!isLocked && own.Picture);
    _stamp->SetSprite(own.Stamp);
    ShowStamp(card.State == StageState::Complete);
    _counter->GetNode().SetActive(!isLocked);
    ShowCount(card.Won());

    if (own.Done && !isLocked) {
        engine::Node& done = engine::Instantiate(*own.Done, &_picture->GetNode());
        _done = done.Get<StageAnimation>();
        if (!_done) _done = done.Add<CardAnimation>();
        _done->Initialize(card.EventId, card.Stage);
        done.SetActive(card.State == StageState::Complete);
    }
    if (isLocked) return;
    const auto columns = static_cast<std::size_t>(std::lround(std::sqrt(card.Cells.size())));
    const float side = _grid->Width() / static_cast<float>(std::max<std::size_t>(columns, 1));
    for (std::size_t i = 0; i < card.Cells.size(); ++i) {
        engine::Node& node = engine::Instantiate(*_cell, &_grid->GetNode());
        node.Name = "cell_" + std::to_string(i + 1);
        engine::Rect& rect = engine::RectOf(node);
        const auto column = static_cast<float>(i % columns), row = static_cast<float>(i / columns);
        rect.SizeDelta = {side, side};
        rect.Pos = {(column + 0.5f) * side, -(row + 0.5f) * side};
        auto& cell = *node.Get<PostcardCell>();
        cell.Show(card.Cells[i], look, side);
        cell.OnClick.Add(*this, [this, i] { CellTapped.Raise(i); });
        _cells.push_back(cell);
    }
}

void Postcard::Resize(float side, float gap) {
    constexpr float stampHangsOver = 27;
    _isCrowded = gap < stampHangsOver;
    engine::Vec2& scale = _size->GetNode().Scale;
    scale = {std::copysign(side / ArtSide, scale.X), side / ArtSide};  // mirrored back in a mirrored window
    engine::RectOf(_counter->GetNode()).Pos.Y = side / 2;
}

void Postcard::SetIsInSight(bool isInSight, bool isAnimated) {
    engine::Kill(_counterFade);
    engine::Kill(_stampFade);
    engine::Kill(_fade);
    const float counter = isInSight || !_look->FadesCounters ? 1 : 0;
    const float stamp = isInSight || !_isCrowded ? 1 : 0;
    const float card = isInSight || !_look->FadesNeighbours ? 1 : FadedCard;
    _group->Interactable = isInSight || !_look->FadesNeighbours;
    if (isAnimated) {
        _counterFade = Fade(*_counter, counter);
        _stampFade = Fade(*_stampGroup, stamp);
        _fade = Fade(*_group, card);
    } else {
        _counter->Alpha = counter;
        _stampGroup->Alpha = stamp;
        _group->Alpha = card;
    }
    if (_done) _done->SetIsRunning(isInSight && _card.State == StageState::Complete);
}

void Postcard::ShowCount(std::size_t won) {
    _count->SetKey("um_postcard_progress"_text, {std::to_string(won), std::to_string(_card.Cells.size())});
}

void Postcard::ShowStamp(bool isShown) {
    _stamp->GetNode().SetActive(isShown && _stamp->Sprite);
}

void Postcard::Choose(std::optional<std::size_t> cell) {
    if (cell == _chosen) return;
    if (_chosen) _cells[*_chosen]->Choose(false);
    _chosen = cell;
    if (cell) _cells[*cell]->Choose(true);
}

void Postcard::TakeOff(std::size_t cell, ui::Callback done) {
    if (_chosen == cell) _chosen.reset();
    _cells[cell]->ComeOff([this, ref = engine::Ref<Postcard>(*this), done = std::move(done)] {
        if (ref) ShowCount(_card.Won() + 1);
        if (done) done();
    });
}

void Postcard::Celebrate(float delay, ui::Callback done) {
    constexpr float small = 0.4f, stampFrom = 1.8f;
    constexpr float away = 0.33f, back = 0.5f, landing = 0.25f;
    ShowCount(_card.Cells.size());
    ShowStamp(false);
    _burst->Play();
    if (_done) {
        _done->GetNode().SetActive(true);
        _done->SetIsRunning(true);
    }
    engine::Node& stamp = _stamp->GetNode();
    engine::Sequence(*this)
        .Unscaled()
        .Delay(delay)
        .Append(engine::Scale(*_leap, small, away).Ease(engine::Ease::OutQuad))
        .Append(engine::Scale(*_leap, 1, back).Ease(engine::Ease::OutBack))
        .Call([this, &stamp] {
            ShowStamp(true);
            stamp.Scale = {stampFrom, stampFrom};
        })
        .Append(engine::Scale(stamp, 1, landing).Ease(engine::Ease::OutBack))
        .OnComplete([this] {
            _card.State = StageState::Complete;
            SetIsInSight(true, false);
        })
        .OnKill(ui::SureCompletion(std::move(done)));
}

}  // namespace events::postcard
