#pragma once

#include "core/container/Service.h"
#include "dailychallenge/DailyChallengeSettings.h"
#include "dailychallenge/reports/DailyEvents.h"
#include "dailychallenge/state/Calendar.h"
#include "dailychallenge/state/PlayButton.h"
#include "services/features/Feature.h"
#include "services/features/IDailyChallengeFacade.h"

#include <memory>

namespace core {
class LocalizationController;
class LocalStorage;
}  // namespace core
namespace platform {
class IQuellAppController;
class VNetwork;
}  // namespace platform
namespace ui {
class Flight;
}

namespace dailychallenge {

class DailyChallengeGameData;
class DailyLevels;
class DailyProgress;

/// What the calendar gets when it opens.
struct CalendarOpening {
    ShowCalendarPlacement From = ShowCalendarPlacement::start_screen;
    /// The star of the level that was just won, waiting above all windows. It flies into its day,
    /// `Calendar().StarOnItsWay()`; then `Calendar().StarHasLanded()`. None: it has landed at once.
    engine::Ref<ui::Flight> Star = {};
    /// Presses Play on today by itself, once the calendar takes input.
    bool PlaysAtOnce = false;
};

/// The whole feature, and all that its windows need: they get it in Open.
class DailyChallengeFacade final : public core::Service<core::LocalStorage,
                                       core::LocalizationController,
                                       platform::IQuellAppController,
                                       platform::VNetwork>,
                                   public services::IDailyChallengeFacade {
public:
    explicit DailyChallengeFacade(std::shared_ptr<const DailyChallengeSettings> settings);
    ~DailyChallengeFacade() override;

    bool IsEnabled() const override { return true; }

    const DailyChallengeSettings& Settings() const { return *_settings; }
    dailychallenge::Calendar& Calendar();
    DailyProgress& Progress();
    PlayButton& Play();
    /// For days that show the picture of their level.
    const DailyLevels& Levels();

    /// On the month that `Calendar()` has chosen.
    void OpenCalendar(CalendarOpening opening);
    /// For the awards: on the month of that cup.
    bool OpenCalendar(int year, int month) override;

    void LevelStarted(const DailyChallengeGameData& level);

private:
    struct Parts;

    /// The others are for its parts.
    void Start(core::LocalStorage& storage,
        core::LocalizationController&,
        platform::IQuellAppController&,
        platform::VNetwork&) override;

    const std::shared_ptr<const DailyChallengeSettings> _settings;
    std::unique_ptr<Parts> _parts;  // from its start on
    services::Feature _game;        // the last member: it ends before what it hands over
};

}  // namespace dailychallenge
