#pragma once

#include "core/container/Service.h"
#include "dailychallenge/DailyChallengeSettings.h"
#include "dailychallenge/reports/DailyEvents.h"
#include "dailychallenge/state/Calendar.h"
#include "dailychallenge/state/PlayButton.h"
#include "services/features/Feature.h"
#include "services/features/IDailyChallengeFacade.h"

#include <memory>
#include <string>
#include <utility>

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
using services::ShowCalendarPlacement;

/// How and where the calendar was opened.
struct CalendarOpening {
    ShowCalendarPlacement From = ShowCalendarPlacement::start_screen;
    /// The star of the level that was just won. It flies above all windows to its day in the calendar,
    /// `Calendar().StarOnItsWay()`; then `Calendar().StarHasLanded()` is called. None: there is no animation.
    engine::Ref<ui::Flight> Star = {};
    /// Starts today's level, as if the player had tapped Play.
    bool PlaysAtOnce = false;
    /// The player wants to see a certain month, so full months give their cups another time.
    bool IsForOneMonth = false;
};

/// The daily challenge as the rest of the game uses it. Its windows get this object when they open.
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
    /// The levels, for calendars that show pictures of them.
    const DailyLevels& Levels();

    /// Opens the calendar with the month that `Calendar()` has chosen.
    void OpenCalendar(CalendarOpening opening);
    using IDailyChallengeFacade::OpenCalendar;
    bool OpenCalendar(ShowCalendarPlacement from, std::optional<engine::Date> month) override;

    /// Downloads the picture of the month's cup, if the game lacks it, before the player can win the cup.
    void FetchCup(engine::Date month);

    void LevelStarted(const DailyChallengeGameData& level);
    /// The player sees this month's cup now, so it won't be given again.
    void CupGiven(engine::Date month);

    /// The sound of a tap on this module's buttons.
    static void PlayClick();

    // ---- For other features
    float GetProgressForDay(engine::Date day) override;
    int GetCompletedDaysForMonth(engine::Date month) override;
    int GetCompletedCupsCount() override;
    std::shared_ptr<gameplay::LevelData> TryGetLevel(engine::Date day) override;
    std::optional<std::string> GetResourceString(engine::Date month, std::string_view name) override;
    void SetUserLevel(std::string level) override { _userLevel = std::move(level); }

private:
    struct Parts;

    /// The parameters are all services that the feature's parts use, because a service that is a parameter
    /// starts before this object. Those without a name are only used by the parts.
    void Start(core::LocalStorage& storage,
        core::LocalizationController&,
        platform::IQuellAppController&,
        platform::VNetwork&) override;

    const std::shared_ptr<const DailyChallengeSettings> _settings;
    std::string _userLevel;
    std::unique_ptr<Parts> _parts;  // null before Start
    services::Feature _game;        // what this object adds to the game; last, so that it is removed first
};

}  // namespace dailychallenge
