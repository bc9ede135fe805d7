#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "dailychallenge/state/Calendar.h"
#include "engine/draw/Image.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "gameplay/render/LevelPicture.h"
#include "ui/kit/ProgressBars.h"

#include <memory>

namespace dailychallenge {

/// A day of the calendar: its number, and a ring if it was begun. A done day shows its star, or the picture
/// of its level.
class DayCell final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(const DayState& day);
    const DayState& Day() const { return _day; }
    void SetChosen(bool isChosen, bool isAnimated);
    engine::Event<> Tapped;  // raised only for days that can be played

    /// Whether the day is done, but the picture of its level isn't drawn yet.
    bool WantsPicture() const { return _picture && _day.IsDone() && !_hasPicture; }
    void ShowPicture(const gameplay::LevelData& level);

    /// Grows and shrinks once, and a light comes and goes behind the star. The days of a full month do so one
    /// after another, like a wave.
    void Pulse(float delay);

    void OnCreate() override;

private:
    void Paint();
    void PaintRing();

    engine::Ref<engine::Graphic> _chosen;  // the disc behind the chosen day
    engine::Ref<engine::Node> _done;
    engine::Ref<core::LocalizedSdfTextField> _number;
    engine::Ref<gameplay::LevelPicture> _picture;  // none: done days have stars
    std::shared_ptr<const engine::Template> _ringTemplate;
    engine::Vec2 _winAnimationDaySize{40, 40};                 // how large the star gets in the wave
    std::shared_ptr<const engine::Template> _winStarTemplate;  // the light behind it; none: there is no light

    DayState _day;
    bool _isChosen = false;
    bool _hasPicture = false;
    engine::Ref<ui::RoundedProgressBar> _ring;  // the ring of a begun day; made only if the day needs one
    engine::Tween _fade, _pulse;
};

}  // namespace dailychallenge
