#pragma once

#include "awards/ui/AwardPicture.h"
#include "core/localization/LocalizedSdfTextField.h"
#include "dailychallenge/state/Calendar.h"
#include "engine/layout/Rect.h"
#include "engine/run/Routine.h"
#include "engine/scene/Template.h"

#include <memory>
#include <optional>
#include <vector>

namespace dailychallenge {

class DailyChallengeFacade;
class DayCell;

/// A page of the calendar: a month with its cup, the number of its stars and its days. One day is chosen.
class MonthPage final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Shows this month, or the changes in it. The chosen day stays chosen, unless the month now offers
    /// another one.
    void Show(const MonthState& month, DailyChallengeFacade& game);
    engine::Date Month() const { return _month; }
    /// The chosen day, or none if no day of the month can be played.
    std::optional<engine::Date> Chosen() const;
    /// The cell of this day, or none if the day is in another month.
    const engine::Rect* PlaceOf(engine::Date day) const;

    awards::AwardPicture& Cup() const { return *_cup; }
    /// Moves all days of a full month, like a wave. Returns the seconds that it takes.
    float PlayWave();

    void OnEnable() override;
    void OnResized() override;

private:
    bool HasPictures() const;  // done days show pictures instead of stars
    void ShowTitle(const MonthState& month);
    void ShowWeekdays();
    void ShowDays(const MonthState& month);
    void Choose(const DayCell* chosen, bool isAnimated);
    engine::Routine ShowPictures();

    std::shared_ptr<const engine::Template> _dayTemplate, _dayWithPictureTemplate;
    engine::Ref<awards::AwardPicture> _cup;
    engine::Ref<core::LocalizedSdfTextField> _title, _stars;
    engine::Ref<engine::Image> _icon;  // beside the number of stars
    engine::Ref<engine::Node> _weekdays, _grid;

    DailyChallengeFacade* _game = nullptr;
    engine::Date _month;
    std::optional<engine::Date> _offered;
    std::vector<engine::Ref<DayCell>> _days;  // one for each day of the month
    engine::Ref<DayCell> _chosen;
    engine::RoutineHandle _pictures;
};

}  // namespace dailychallenge
