#include "dailychallenge/state/Calendar.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "dailychallenge/server/DailyPacks.h"
#include "dailychallenge/state/DailyProgress.h"
#include "dailychallenge/state/Dates.h"
#include "engine/device/Device.h"

#include <algorithm>

namespace dailychallenge {

Calendar::Calendar(DailyProgress& progress, DailyPacks& packs)
    : _progress(progress), _packs(packs), _today(Today()), _opening(_today) {
    Rebuild();
    progress.Changed.Add(*this, &Calendar::OnProgress);
    const auto rebuild = [this] {
        Rebuild();
        Changed.Raise();
    };
    packs.Changed.Add(*this, rebuild);
    core::ProjectContext::GetInstance<core::LocalizationController>()->OnLanguageChange.Add(*this, rebuild);
    engine::Run(*this, [this] { return WatchDate(); });
    engine::Device().Pause.Add(*this, [this](bool isPaused) {
        if (!isPaused) CheckDate();
    });
}

int Calendar::FirstWeekDay() {
    constexpr int sunday = 0, monday = 1, saturday = 6;
    if (core::ProjectContext::GetInstance<core::LocalizationController>()->IsArabic()) return sunday;
    constexpr struct {
        int Day;
        std::string_view Regions;
    } weeks[] = {
        {sunday,
            "AG AS AU BD BR BS BT BW BZ CA CO DM DO ET GT GU HK HN ID IL IN JM JP KE KH KR LA MH MM MO "
            "MT MX MZ NI NP PA PE PH PK PR PT PY SA SG SV TH TT TW UM US VE VI WS YE ZA ZW"},
        {saturday, "AE AF BH DJ DZ EG IQ IR JO KW LY OM QA SD SY"},
    };
    const std::vector<std::string> languages = engine::Device().Languages();
    const std::string language = languages.empty() ? "" : languages.front();  // such as en-US
    const std::size_t dash = language.rfind('-');
    const std::string region = dash == std::string::npos ? "" : language.substr(dash + 1);
    for (const auto& [day, regions] : weeks) {
        if (region.size() == 2 && regions.find(region) != std::string_view::npos) return day;
    }
    return monday;
}

void Calendar::Rebuild() {
    _months.clear();
    const engine::Date last = MonthOf(Today());
    for (engine::Date month = _progress.FirstMonth(); month <= last; month = month.AddMonths(1)) {
        _months.push_back(Build(month));
    }
}

MonthState Calendar::Build(engine::Date month) const {
    MonthState built{.Month = month, .EmptyCells = (month.WeekDay() - FirstWeekDay() + 7) % 7};
    for (int i = 0; i < DaysIn(month); ++i) {
        const engine::Date day = month.AddDays(i);
        built.Days.push_back({.Day = day,
            .Progress = _progress.Of(day),
            .IsOpen = _progress.IsOpen(day),
            .IsStarOnItsWay = day == _starOnItsWay});
    }
    built.Cup = {.AwardId = _packs.CupOf(month),
        .Stars = _progress.DoneDays(month),
        .Needed = DaysIn(month),
        .IsReceived = _progress.IsCupReceived(month)};

    const auto lastOpen = [&](bool isDone) -> std::optional<engine::Date> {
        for (auto day = built.Days.rbegin(); day != built.Days.rend(); ++day) {
            if (day->IsOpen && (day->Progress == 1) == isDone) return day->Day;
        }
        return std::nullopt;
    };
    if (_starOnItsWay && MonthOf(*_starOnItsWay) == month) {
        built.DayToOffer = _starOnItsWay;
    } else {
        built.DayToOffer = lastOpen(false);
        if (!built.DayToOffer) built.DayToOffer = lastOpen(true);
    }
    return built;
}

// ---- The month that opens

int Calendar::PlaceOf(engine::Date month) const {
    const auto found = std::ranges::find(_months, MonthOf(month), &MonthState::Month);
    const auto last = std::prev(_months.end());
    return static_cast<int>((found == _months.end() ? last : found) - _months.begin());
}

void Calendar::Choose(engine::Date month) {
    StarHasLanded();
    _opening = month;
    Changed.Raise();
}

void Calendar::ChooseOpenMonth() {
    StarHasLanded();
    const auto hasDayToPlay = [](const MonthState& month) {
        return std::ranges::any_of(
            month.Days, [](const DayState& day) { return day.IsOpen && !day.IsDone(); });
    };
    const auto latest = std::find_if(_months.rbegin(), _months.rend(), hasDayToPlay);
    _opening = latest == _months.rend() ? _today : latest->Month;
}

std::vector<int> Calendar::CupsToGive() const {
    std::vector<int> places;
    for (int i = 0; i < std::ssize(_months); ++i) {
        const CupState& cup = _months[i].Cup;
        if (cup.IsWon() && !cup.IsReceived) places.push_back(i);
    }
    return places;
}

void Calendar::StarHasLanded() {
    if (!_starOnItsWay) return;
    _starOnItsWay.reset();
    Rebuild();
    Changed.Raise();
}

// ---- Changes of the progress and the date

void Calendar::OnProgress(engine::Date day) {
    // If the clock was set back, the calendar may not have this month, so the star can't land.
    const bool hasPlace = MonthOf(day) <= MonthOf(Today());
    _starOnItsWay = _progress.IsDone(day) && hasPlace ? std::optional(day.Midnight()) : std::nullopt;
    Rebuild();
    _opening = day;
    Changed.Raise();
}

void Calendar::CupGiven(engine::Date month) {
    _progress.ReceiveCup(month);
    _months[PlaceOf(month)].Cup.IsReceived = true;
}

engine::Routine Calendar::WatchDate() {
    constexpr double longest = 10;  // seconds between two looks at the clock, which the player may change
    for (;;) {
        co_await engine::RealSeconds(static_cast<float>(std::min(UntilTomorrow().TotalSeconds(), longest)));
        CheckDate();
    }
}

void Calendar::CheckDate() {
    const engine::Date today = Today();  // asked only once, because midnight may pass between two looks
    if (std::exchange(_today, today) == today) return;
    Rebuild();
    // If a star is flying, the calendar still opens with the star's month.
    _opening = _starOnItsWay.value_or(_today);
    DateChanged.Raise();
    Changed.Raise();
}

}  // namespace dailychallenge
