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

/// A month of the calendar: its cup, how many stars it has, its days. One of them is chosen.
class MonthPage final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Also when something in the month has changed: what the player chose stays chosen then, unless the
    /// month now offers another day.
    void Show(const MonthState& month, DailyChallengeFacade& game);
    engine::Date Month() const { return _month; }
    /// None: the month has no day that can be played.
    std::optional<engine::Date> Chosen() const;
    /// None: it is another month's.
    const engine::Rect* PlaceOf(engine::Date day) const;

    awards::AwardPicture& Cup() const { return *_cup; }
    /// Runs through all days of a full month. Answers how many seconds it takes.
    float PlayWave();

    void OnEnable() override;
    void OnResized() override;

private:
    bool HasPictures() const;  // its done days, in place of stars
    void ShowTitle(const MonthState& month);
    void ShowWeekdays();
    void ShowDays(const MonthState& month);
    void Choose(const DayCell* chosen, bool isAnimated);
    engine::Routine ShowPictures();

    std::shared_ptr<const engine::Template> _dayTemplate, _dayWithPictureTemplate;
    engine::Ref<awards::AwardPicture> _cup;
    engine::Ref<core::LocalizedSdfTextField> _title, _stars;
    engine::Ref<engine::Image> _icon;  // beside the stars
    engine::Ref<engine::Node> _weekdays, _grid;

    DailyChallengeFacade* _game = nullptr;
    engine::Date _month;
    std::optional<engine::Date> _offered;
    std::vector<engine::Ref<DayCell>> _days;  // as many as the month has
    engine::Ref<DayCell> _chosen;
    engine::RoutineHandle _pictures;
};

}  // namespace dailychallenge
