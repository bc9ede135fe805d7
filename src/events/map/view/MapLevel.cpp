#include "events/map/view/MapLevel.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

#include <algorithm>
#include <string>

namespace events::map {

namespace {

/// The picture of a level that isn't won yet, and its color.
const MapLook::Picture& PictureOf(MapLevelStateType state, const MapLook& look) {
    using enum MapLevelStateType;
    if (state == NotPurchasedAndEnough && look.LevelNotPurchasedEnough) return look.LevelNotPurchasedEnough;
    if (state == NotPurchasedAndNotEnough && look.LevelNotPurchasedNotEnough)
        return look.LevelNotPurchasedNotEnough;
    return state == Locked || state == NotPurchasedAndNotEnough ? look.LevelLocked : look.LevelNext;
}

engine::ColorKey ColorOf(MapLevelStateType state, const MapLook& look) {
    using enum MapLevelStateType;
    if (state == NotPurchasedAndEnough) return look.LevelNotPurchasedEnoughColor;
    if (state == NotPurchasedAndNotEnough) return look.LevelNotPurchasedNotEnoughColor;
    return state == Locked ? "um_ev_map_simple_level_locked"_color : "um_ev_map_simple_level_next"_color;
}

}  // namespace

void MapLevel::Fields(engine::Visitor& visit) {
    PressableButton::Fields(visit);
    VISIT(_body, _unlit, _lantern, _won, _halo, _award, _lanternColor, _number, _numberColor, _ring, _sparks);
    VISIT(_animationScaleValue, _animationScaleDuration, _animationScaleEase);
    VISIT(_upPositionStart, _upPositionFinish, _upDuration, _upEase, _scaleDuration, _scaleEase);
}

void MapLevel::Show(std::uint32_t level, const MapState& state, const MapLook& look) {
    Rest();
    engine::Kill(_light);
    engine::Kill(_flight);
    _level = level;
    _number->SetText(std::to_string(level + 1));
    Wear(state.StateOf(level), look);

    const bool isBegun = _state == MapLevelStateType::Current && state.Progress > 0;
    _ring->GetNode().SetActive(isBegun);
    if (isBegun) _ring->SetUnfinished(state.Progress);

    const auto medal = std::ranges::find(state.MedalsByLevels, level);
    const auto icon = static_cast<std::size_t>(medal - state.MedalsByLevels.begin());
    const bool hasAward = medal != state.MedalsByLevels.end() && icon < look.MedalsBadgeIcons.size() &&
                          _state != MapLevelStateType::Done;
    _award->GetNode().SetActive(hasAward);
    if (!hasAward) return;
    ShowPicture(*_award, look.MedalsBadgeIcons[icon]);
    engine::RectOf(_award->GetNode()).Pos.Y = _upPositionStart;
    _award->GetNode().Scale = {1, 1};
}

void MapLevel::Wear(MapLevelStateType state, const MapLook& look) {
    using enum MapLevelStateType;
    _state = state;
    GetNode().SetActive(state != Hidden);
    const bool isLocked = state == Locked || state == NotPurchasedAndNotEnough, isWon = state == Done;
    ShowPicture(*_lantern, PictureOf(state, look));
    _lanternColor->SetColorKey(ColorOf(state, look));
    _number->SetFontStyle(
        isLocked ? core::ProjectFontStyle::HeadlineBold : core::ProjectFontStyle::Title2Bold);
    _numberColor->SetColorKey(
        isLocked ? "um_ev_map_simple_level_locked_text"_color : "um_ev_map_simple_level_next_text"_color);
    _unlit->Alpha = 1;
    _unlit->GetNode().SetActive(!isWon);
    ShowPicture(*_won, look.LevelWon);
    _won->Color.A = 1;
    _won->GetNode().Scale = {1, 1};
    _won->GetNode().SetActive(isWon);
    _halo->GetNode().SetActive(false);
    SetInteractable(state == Current);
    if (IsBreathing()) Breathe();
}

// ---- The next level grows and shrinks slowly, but not while it is pressed

bool MapLevel::IsBreathing() const {
    using enum MapLevelStateType;
    return _state == Current || _state == NotPurchasedAndEnough || _state == NotPurchasedAndNotEnough;
}

void MapLevel::Breathe() {
    engine::Kill(_breath);
    _breath = engine::Scale(*_body, _animationScaleValue, _animationScaleDuration)
                  .Ease(_animationScaleEase)
                  .Loops(-1, engine::Loop::Yoyo)
                  .Unscaled();
}

void MapLevel::Rest() {
    engine::Kill(_breath);
    _body->Scale = {1, 1};
}

void MapLevel::OnState(engine::ButtonState state, bool isInstant) {
    PressableButton::OnState(state, isInstant);
    if (!IsBreathing()) return;
    if (state == engine::ButtonState::Pressed) {
        Rest();
    } else {
        Breathe();
    }
}

void MapLevel::OnDisable() {
    PressableButton::OnDisable();
    Rest();
}

// ---- Animations

void MapLevel::LightUp() {
    constexpr float grows = 0.45f, spreads = 0.8f;
    Rest();
    _state = MapLevelStateType::Done;
    SetInteractable(false);
    _ring->GetNode().SetActive(false);
    for (engine::Node* part : {&_unlit->GetNode(), &_won->GetNode(), &_halo->GetNode()})
        part->SetActive(true);
    _won->GetNode().Scale = {0.7f, 0.7f};
    _halo->GetNode().Scale = {0.5f, 0.5f};
    _light = engine::Sequence(*this)
                 .Unscaled()
                 .Append(engine::Fade(*_won, 1, 0.2f).From(0.0f))
                 .Join(engine::Fade(*_unlit, 0, 0.2f).From(1.0f))
                 .Join(engine::Scale(_won->GetNode(), 1, grows).Ease(engine::Ease::OutBack, 2.5f))
                 .Join(engine::Scale(_halo->GetNode(), 1.5f, spreads))
                 .Join(engine::Fade(*_halo, 0, spreads).From(0.55f))
                 .OnComplete([this] {
                     _unlit->GetNode().SetActive(false);
                     _halo->GetNode().SetActive(false);
                 });
    _sparks->Play(true);
}

void MapLevel::TakeAward() {
    if (!_award->GetNode().Active()) return;
    engine::Node& award = _award->GetNode();
    _flight = engine::Sequence(*this)
                  .Unscaled()
                  .Append(engine::MoveY(engine::RectOf(award), _upPositionFinish, _upDuration).Ease(_upEase))
                  .Append(engine::Scale(award, 0, _scaleDuration).Ease(_scaleEase))
                  .OnComplete([this] { _award->GetNode().SetActive(false); });
}

void MapLevel::BecomeNext(MapLevelStateType state, const MapLook& look) {
    Wear(state, look);
    if (!IsBreathing()) return;
    engine::Kill(_breath);
    _body->Scale = {0.8f, 0.8f};
    _breath = engine::Scale(*_body, 1, 0.4f).Ease(engine::Ease::OutBack, 2.5f).Unscaled().OnComplete([this] {
        Breathe();
    });
}

}  // namespace events::map
