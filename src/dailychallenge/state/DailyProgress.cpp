#include "dailychallenge/state/DailyProgress.h"

#include "core/storage/Deed.h"
#include "dailychallenge/DailyChallengeSettings.h"
#include "dailychallenge/reports/DailyEvents.h"
#include "dailychallenge/state/Dates.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace dailychallenge {

namespace {

constexpr float CloseTo = 1e-6f;

DailyModuleData NewPlayer(const DailyChallengeSettings& settings) {
    const engine::Date now = engine::Clock().Now();
    engine::Date first = now.AddMonths(-settings.MonthsBeforeStart);
    if (settings.FirstYear > 0) {
        first = std::min(Today(), engine::Date::Of(settings.FirstYear, settings.FirstMonth, 1));
    }
    return {.InstallDate = static_cast<std::uint32_t>(core::ToLocalSeconds(now)),
        .FirstMonthDate = static_cast<std::uint32_t>(core::ToLocalSeconds(first))};
}

/// Corrects the progress of a day, which must be from 0 to 1. A value near 1 becomes 1, which means done.
float Sound(float progress) {
    if (!(progress > 0)) return 0;
    return progress > 1 - CloseTo ? 1 : progress;
}

/// Older games stored done days with values near 1, so their months would never be full.
void Mend(DailyModuleData& data) {
    for (auto& [key, month] : data.Months) {
        month.Key = key;
        month.Days.resize(DaysIn(MonthOfKey(key)));
        for (float& day : month.Days) day = Sound(day);
        month.IsCompletedMonth |= std::ranges::count(month.Days, 1.0f) == std::ssize(month.Days);
    }
}

}  // namespace

DailyProgress::DailyProgress(core::LocalStorage& storage, const DailyChallengeSettings& settings)
    : _storage(storage), _settings(settings),
      _data(storage,
          ModuleFolder,
          "ModuleData",
          {.Begin = [&settings] { return NewPlayer(settings); }, .Mend = &Mend, .Report = ReportRecord}) {
    // A new record is saved now, with its first month, even if no day is played.
    if (!std::exchange(_data->IsMigrateTo330, true)) _data.SaveLater();
}

engine::Date DailyProgress::FirstMonth() const {
    // The device's clock may have been wrong at the first start. There was no daily level before this date.
    engine::Date oldest = engine::Date::Of(2020, 1, 1);
    if (_settings.FirstYear > 0)
        oldest = std::min(oldest, engine::Date::Of(_settings.FirstYear, _settings.FirstMonth, 1));
    const auto isSound = [oldest](engine::Date month) { return month >= oldest && month <= Today(); };
    engine::Date first = MonthOf(core::FromLocalSeconds(_data->FirstMonthDate));
    if (!isSound(first)) {
        // Months before 1970 have no keys of their own. Some devices begin there until they have a network.
        const int sinceKeys = MonthsBetween(core::FromLocalSeconds(0), Today());
        first = MonthOf(Today()).AddMonths(-std::clamp(sinceKeys, 0, _settings.MonthsBeforeStart));
    }
    // A month with stars stays in the calendar.
    for (const auto& [key, month] : _data->Months) {
        const engine::Date played = MonthOfKey(key);
        if (played < first && isSound(played) && DoneDays(played) > 0) first = played;
    }
    return first;
}

const MonthProgress* DailyProgress::Find(engine::Date month) const {
    const auto found = _data->Months.find(KeyOf(month));
    return found == _data->Months.end() ? nullptr : &found->second;
}

float DailyProgress::Of(engine::Date day) const {
    const MonthProgress* month = Find(day);
    return month ? month->Days[day.Day() - 1] : 0;
}

int DailyProgress::DoneDays(engine::Date month) const {
    const MonthProgress* found = Find(month);
    if (!found) return 0;
    return found->IsCompletedMonth ? DaysIn(month) : static_cast<int>(std::ranges::count(found->Days, 1.0f));
}

bool DailyProgress::IsCupReceived(engine::Date month) const {
    const MonthProgress* found = Find(month);
    return found && found->IsAwardReceived;
}

int DailyProgress::CupCount() const {
    return static_cast<int>(
        std::ranges::count_if(_data->Months, [](const auto& entry) { return entry.second.IsAwardReceived; }));
}

MonthProgress& DailyProgress::Month(engine::Date month) {
    MonthProgress& found = _data->Months[KeyOf(month)];
    found.Key = KeyOf(month);
    found.Days.resize(static_cast<std::size_t>(DaysIn(month)));
    return found;
}

bool DailyProgress::IsOpen(engine::Date day) const {
    return day.Midnight() <= Today() || day.Midnight() == _begun;
}

void DailyProgress::Set(engine::Date day, float progress) {
    progress = Sound(progress);
    if (!IsOpen(day) || IsDone(day) || std::abs(Of(day) - progress) <= CloseTo) return;

    MonthProgress& month = Month(day);
    month.Days[day.Day() - 1] = progress;
    const bool wasCompleted = month.IsCompletedMonth;
    month.IsCompletedMonth |= std::ranges::count(month.Days, 1.0f) == DaysIn(day);
    const bool isCompletedNow = month.IsCompletedMonth && !wasCompleted;

    const core::Deed withTheCup(_storage);
    _data.SaveLater();
    if (isCompletedNow) MonthCompleted.Raise(day);
    Changed.Raise(day);
}

void DailyProgress::ReceiveCup(engine::Date month) {
    Month(month).IsAwardReceived = true;
    _data.SaveLater();
}

void DailyProgress::TutorialSeen() {
    _data->IsTutorialShown = true;
    _data.SaveLater();
}

}  // namespace dailychallenge
