#include "dailychallenge/DailyChallengeFacade.h"

#include "awards/AwardsFacade.h"
#include "banners/carousel/BannersProviderController.h"
#include "core/container/ProjectContext.h"
#include "core/data/ApplicationUtils.h"
#include "core/storage/OldData.h"
#include "dailychallenge/DailyChallengeGameModeStrategy.h"
#include "dailychallenge/ScreensToOpen.h"
#include "dailychallenge/reports/Reminders.h"
#include "dailychallenge/server/DailyDelivery.h"
#include "dailychallenge/server/DailyLevels.h"
#include "dailychallenge/server/DailyPacks.h"
#include "dailychallenge/state/DailyChallengeGameData.h"
#include "dailychallenge/state/DailyProgress.h"
#include "dailychallenge/state/Dates.h"
#include "dailychallenge/state/MonthCups.h"
#include "dailychallenge/ui/CalendarWindow.h"
#include "dailychallenge/ui/DailyBanner.h"
#include "engine/base/Format.h"
#include "ui/sound/PlaybackController.h"
#include "ui/windows/IWindowsManager.h"
#include "ui/windows/UiSceneSettings.h"

namespace dailychallenge {

using core::ProjectContext;

/// The parts of the daily challenge. Each member may use those above it.
struct DailyChallengeFacade::Parts {
    Parts(DailyChallengeFacade& game, core::LocalStorage& storage)
        : Progress(storage, game.Settings()), Packs(storage), Delivery(game.Settings(), Packs, Progress),
          Levels(game.Settings(), Packs), Calendar(Progress, Packs), Cups(Progress, Packs),
          Play(Progress, Levels, Delivery), Banner(game, Calendar) {}

    DailyProgress Progress;
    DailyPacks Packs;
    DailyDelivery Delivery;
    DailyLevels Levels;
    dailychallenge::Calendar Calendar;
    MonthCups Cups;
    PlayButton Play;
    dailychallenge::Reminders Reminders;
    DailyBanner Banner;
};

DailyChallengeFacade::DailyChallengeFacade(std::shared_ptr<const DailyChallengeSettings> settings)
    : _settings(std::move(settings)) {}
DailyChallengeFacade::~DailyChallengeFacade() = default;

void DailyChallengeFacade::Start(core::LocalStorage& storage,
    core::LocalizationController&,
    platform::IQuellAppController&,
    platform::VNetwork&) {
    using services::ProjectScenes;
    // Older games saved each of these three records of the daily challenge as a single file, and kept no
    // copies of earlier states. Some of them left that file beside the newer record.
    const engine::Path folder = core::ApplicationUtils::OpsSaveDirectory() / ModuleFolder;
    for (const char* file : {"ModuleData", "ResourcesManagerData", "CacheManagerData"}) {
        if (!storage.Disk().IsExists(folder / file)) core::OldData(storage).MigrateInPlace(folder, file);
    }
    _parts = std::make_unique<Parts>(*this, storage);
    _parts->Calendar.DateChanged.Add(*this, [this] {
        _parts->Cups.TellAll();  // a new month may have begun
        _parts->Delivery.Start();
        OnDateChanged.Raise();
    });
    _parts->Delivery.Answered.Add(*this, [this] { OnContentUpdated.Raise(); });
    _parts->Progress.MonthCompleted.Add(*this, [this](engine::Date day) { OnCompletedMonth.Raise(day); });
    _parts->Progress.Changed.Add(
        *this, [this](engine::Date day) { OnMonthProgressChanged.Raise(day, Progress().DoneDays(day)); });
    _parts->Delivery.Start();
    core::AllContexts().AddCallback<awards::AwardsFacade>(
        *this,
        [this](awards::AwardsFacade& awards) {
            awards.CupsMissed.Add(*this, [this] {
                if (_parts->Packs.Catalog().Response.Content.empty()) _parts->Delivery.Hurry();
            });
        },
        core::Readiness::Bound);

    _game.AddReminders(_parts->Reminders);
    _game.AddTo<banners::BannersProviderController>(_parts->Banner.Banner());
    _game.AddMode(Mode, [this] { return std::make_unique<DailyChallengeGameModeStrategy>(*this); });
    _game.AddWindows({ProjectScenes::Menu, ProjectScenes::Game},
        engine::Assets().Get<ui::UiSceneSettings>("dailychallenge/windows"));
    _game.AddTab(ui::TabBarButtonType::DailyChallenge, [this] {
        if (ProjectContext::GetInstance<ui::IWindowsManager>()->ReturnTo<CalendarWindow>()) return;
        OpenCalendar({.From = ShowCalendarPlacement::start_screen});
    });
    AddScreensToOpen(_game, *this);
    SetInitialized();
}

Calendar& DailyChallengeFacade::Calendar() {
    return _parts->Calendar;
}
DailyProgress& DailyChallengeFacade::Progress() {
    return _parts->Progress;
}
PlayButton& DailyChallengeFacade::Play() {
    return _parts->Play;
}
const DailyLevels& DailyChallengeFacade::Levels() {
    return _parts->Levels;
}

// ---- The calendar

void DailyChallengeFacade::OpenCalendar(CalendarOpening opening) {
    if (!IsInitialized()) return;
    const auto& months = Calendar().Months();
    const engine::Date month = months[Calendar().OpeningMonth()].Month;
    const char* state = !Settings().LevelFolder.empty() ? ""
                        : !_parts->Packs.Find(month)    ? "error"
                        : _parts->Packs.IsHere(month)   ? "ready"
                                                        : "loading";
    const ShowCalendarPlacement from = opening.From;
    ProjectContext::GetInstance<ui::IWindowsManager>()->Open<CalendarWindow>(
        CalendarWindow::OpenData{this, std::move(opening)});
    Analytics.Send("dc_calendar_show", {from, state});
}

void DailyChallengeFacade::FetchCup(engine::Date month) {
    _parts->Cups.FetchPicture(month);
}

bool DailyChallengeFacade::OpenCalendar(ShowCalendarPlacement from, std::optional<engine::Date> month) {
    if (!IsInitialized() || !ProjectContext::GetInstance<ui::IWindowsManager>()) return false;
    if (month) Calendar().Choose(*month);
    OpenCalendar({.From = from, .IsForOneMonth = month.has_value()});
    return true;
}

void DailyChallengeFacade::CupGiven(engine::Date month) {
    Calendar().CupGiven(month);
    Analytics.Send("dc_calendar_cupGot",
        {std::to_string(Progress().CupCount()), MonthDifference(month), MonthText(month), _userLevel});
}

void DailyChallengeFacade::PlayClick() {
    ui::Playback().PlaySound(ProjectContext::GetInstance<DailyChallengeFacade>()->Settings().ClickSoundId);
}

// ---- Levels

void DailyChallengeFacade::LevelStarted(const DailyChallengeGameData& level) {
    const engine::Date day = level.Date, today = Today();
    const float progress = Progress().Of(day);
    const auto share = [](int part, int all) {
        return engine::Format("{0:0.00}", static_cast<double>(part) / all);
    };
    const bool isThisMonth = MonthsBetween(day, today) == 0;
    Progress().Begin(day);
    Analytics.Send("dc_calendar_play",
        {DayText(day),
            DayDifference(day),
            MonthText(day) + "-01",
            MonthDifference(day),
            progress == 1  ? "completed"
            : progress > 0 ? "inprogress"
                           : "new",
            share(Progress().DoneDays(day), DaysIn(day)),
            share(isThisMonth ? today.Day() : DaysIn(day), DaysIn(day)),
            _userLevel,
            level.LevelId(),
            level.ClickSource,
            progress == 1 ? "restart" : "start"});
}

// ---- For other features, which may ask before this service has started

float DailyChallengeFacade::GetProgressForDay(engine::Date day) {
    return _parts ? _parts->Progress.Of(day) : 0;
}
int DailyChallengeFacade::GetCompletedDaysForMonth(engine::Date month) {
    return _parts ? _parts->Progress.DoneDays(month) : 0;
}
int DailyChallengeFacade::GetCompletedCupsCount() {
    return _parts ? _parts->Progress.CupCount() : 0;
}
std::shared_ptr<gameplay::LevelData> DailyChallengeFacade::TryGetLevel(engine::Date day) {
    return _parts ? _parts->Levels.Find(day) : nullptr;
}
std::optional<std::string> DailyChallengeFacade::GetResourceString(
    engine::Date month, std::string_view name) {
    return _parts ? _parts->Packs.GetResourceString(month, name) : std::nullopt;
}

}  // namespace dailychallenge
