#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Image.h"
#include "engine/draw/Particles.h"
#include "events/map/layout/MapLook.h"
#include "events/map/layout/MapState.h"
#include "ui/kit/PressableButton.h"
#include "ui/kit/ProgressBars.h"
#include "ui/themes/ThemedComponents.h"

#include <cstdint>

namespace events::map {

/// A level on the road: a lantern. Only the next level can be tapped; won ones are lit.
class MapLevel final : public ui::PressableButton {
public:
    void Fields(engine::Visitor& visit);

    /// Shows this level. The lantern may have shown another level before.
    void Show(std::uint32_t level, const MapState& state, const MapLook& look);
    std::uint32_t Level() const { return _level; }

    // ---- Animations of a step. If they are interrupted, the next visit shows their end.
    void LightUp();
    void TakeAward();
    void BecomeNext(MapLevelStateType state, const MapLook& look);
    float AwardSeconds() const { return _upDuration + _scaleDuration; }

    void OnState(engine::ButtonState state, bool isInstant) override;
    void OnDisable() override;

private:
    void Wear(MapLevelStateType state, const MapLook& look);
    bool IsBreathing() const;
    void Breathe();
    void Rest();

    // ---- The movement of the next level, which grows and shrinks slowly
    float _animationScaleValue = 7 / 6.0f, _animationScaleDuration = 0.6f;
    engine::Curve _animationScaleEase = engine::Ease::InOutQuad;
    // ---- The movement of an award that the player gets: it rises, then shrinks
    float _upPositionStart = -24, _upPositionFinish = -14, _upDuration = 0.3f, _scaleDuration = 0.3f;
    engine::Curve _upEase = engine::Ease::InOutQuad, _scaleEase = engine::Ease::InOutQuad;

    std::uint32_t _level = 0;
    MapLevelStateType _state = MapLevelStateType::Locked;
    engine::Ref<engine::Node> _body;  // the lantern
    engine::Ref<engine::CanvasGroup> _unlit;
    engine::Ref<engine::Image> _lantern, _won, _halo, _award;
    engine::Ref<ui::ThemedColor> _lanternColor, _numberColor;
    engine::Ref<core::LocalizedSdfTextField> _number;
    engine::Ref<ui::RoundedProgressBar> _ring;
    engine::Ref<engine::Particles> _sparks;
    engine::Tween _breath, _light, _flight;
};

}  // namespace events::map
