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

/// A day of the calendar: its number, a ring once it was begun, and when it is done its star or the picture
/// of its level.
class DayCell final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Show(const DayState& day);
    const DayState& Day() const { return _day; }
    void SetChosen(bool isChosen, bool isAnimated);
    engine::Event<> Tapped;  // a day that can be played

    /// A done day that is to show the picture of its level and doesn't yet.
    bool WantsPicture() const { return _picture && _day.IsDone() && !_hasPicture; }
    void ShowPicture(const gameplay::LevelData& level);

    /// Its part in the wave that runs through a full month.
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

    DayState _day;
    bool _isChosen = false;
    bool _hasPicture = false;
    engine::Ref<ui::RoundedProgressBar> _ring;  // made when the day needs one
    engine::Tween _fade, _pulse;
};

}  // namespace dailychallenge
