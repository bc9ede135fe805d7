#include "events/map/view/MapLevel.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

#include <algorithm>
#include <string>

namespace events::map {

namespace {

constexpr float AwardRises = 10, AwardMoves = 0.3f;
constexpr float Breath = 0.6f, BreathScale = 7 / 6.0f;
const engine::Vec2 AwardAt{70, -24};  // from the lantern's middle to the award's foot

}  // namespace

void MapLevel::Fields(engine::Visitor& visit) {
    PressableButton::Fields(visit);
    VISIT(_body, _unlit, _lantern, _won, _halo, _award, _lanternColor, _number, _numberColor, _ring, _sparks);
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
    engine::RectOf(_award->GetNode()).Pos = AwardAt;
    _award->GetNode().Scale = {1, 1};
}

void MapLevel::Wear(MapLevelStateType state, const MapLook& look) {
    _state = state;
    const bool isLocked = state == MapLevelStateType::Locked, isWon = state == MapLevelStateType::Done;
    ShowPicture(*_lantern, isLocked ? look.LevelLocked : look.LevelNext);
    _lanternColor->SetColorKey(
        isLocked ? "um_ev_map_simple_level_locked"_color : "um_ev_map_simple_level_next"_color);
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
    SetInteractable(state == MapLevelStateType::Current);
    if (state == MapLevelStateType::Current) Breathe();
}

// ---- The next level grows and shrinks slowly, but not while it is pressed

void MapLevel::Breathe() {
    engine::Kill(_breath);
    _breath = engine::Scale(*_body, BreathScale, Breath)
                  .Ease(engine::Ease::InOutQuad)
                  .Loops(-1, engine::Loop::Yoyo)
                  .Unscaled();
}

void MapLevel::Rest() {
    engine::Kill(_breath);
    _body->Scale = {1, 1};
}

void MapLevel::OnState(engine::ButtonState state, bool isInstant) {
    PressableButton::OnState(state, isInstant);
    if (_state != MapLevelStateType::Current) return;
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
    _flight = engine::Sequence(*this)
                  .Unscaled()
                  .Append(engine::MoveY(engine::RectOf(_award->GetNode()), AwardAt.Y + AwardRises, AwardMoves)
                              .Ease(engine::Ease::InOutQuad))
                  .Append(engine::Scale(_award->GetNode(), 0, AwardMoves).Ease(engine::Ease::InOutQuad))
                  .OnComplete([this] { _award->GetNode().SetActive(false); });
}

void MapLevel::BecomeNext(const MapLook& look) {
    Wear(MapLevelStateType::Current, look);
    engine::Kill(_breath);
    _body->Scale = {0.8f, 0.8f};
    _breath = engine::Scale(*_body, 1, 0.4f).Ease(engine::Ease::OutBack, 2.5f).Unscaled().OnComplete([this] {
        Breathe();
    });
}

}  // namespace events::map
