#pragma once

#include "core/container/VInitializeBase.h"
#include "dailychallenge/DailyChallengeSetup.h"
#include "dailychallenge/reports/DailyEvents.h"
#include "dailychallenge/state/Calendar.h"
#include "dailychallenge/state/PlayButton.h"
#include "engine/base/Ref.h"
#include "services/features/Feature.h"
#include "services/features/IDailyChallengeFacade.h"

#include <memory>
#include <optional>

namespace ui {
class Flight;
}

namespace dailychallenge {

class DailyProgress;

/// What the calendar gets when it opens.
struct CalendarOpening {
    ShowCalendarPlacement From = ShowCalendarPlacement::start_screen;
    /// The star of the level that was just won, waiting above all windows. It flies into its day,
    /// `Calendar().StarOnItsWay()`; then `Calendar().StarHasLanded()`.
    engine::Ref<ui::Flight> Star = {};
    /// Presses Play on today by itself, once the calendar takes input.
    bool PlaysAtOnce = false;
};

/// The whole feature, and all that its windows need: they get it in Open.
class DailyChallengeFacade final : public services::IDailyChallengeFacade {
public:
    explicit DailyChallengeFacade(DailyChallengeSetup setup);
    ~DailyChallengeFacade() override;

    const DailyChallengeSettings& Settings() const { return *_setup.Settings; }
    dailychallenge::Calendar& Calendar();
    DailyProgress& Progress();
    PlayButton& Play();

    /// On the month that `Calendar()` has chosen.
    void OpenCalendar(CalendarOpening opening);
    /// For the awards: on the month of that cup.
    bool OpenCalendar(int year, int month) override;

private:
    const DailyChallengeSetup _setup;
    services::Feature _game;  // the last member: it ends before what it hands over
};

}  // namespace dailychallenge
