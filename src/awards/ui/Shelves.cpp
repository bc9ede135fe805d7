#include "awards/ui/Shelves.h"

#include "awards/server/AwardsCatalog.h"
#include "awards/state/AwardsManager.h"
#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "core/runtime/DateNumbers.h"
#include "engine/base/Format.h"

#include <algorithm>
#include <functional>
#include <map>

namespace awards {

namespace {

const core::LocalizationController& Texts() {
    return *core::ProjectContext::GetInstance<core::LocalizationController>();
}

struct Day {
    int Year, Month, DayOfMonth;
};

/// Converts a date to the Islamic calendar, whose leap years repeat every thirty years.
Day ToHijri(engine::Date date) {
    // The first day of the Islamic calendar, in days since 1 January of the year 1; the days in thirty years.
    constexpr std::int64_t dayOfFirst = 227'014, cycle = 10'631;
    const std::int64_t days = date.Ticks() / engine::Duration::Days(1).Ticks - dayOfFirst;
    const auto start = [](std::int64_t year) { return (year - 1) * 354 + (3 + 11 * year) / 30; };
    std::int64_t year = days * 30 / cycle + 1;
    while (start(year + 1) <= days) ++year;
    while (start(year) > days) --year;
    const std::int64_t rest = days - start(year);
    const auto month = std::min<std::int64_t>(rest * 2 / 59, 11);  // months have 30 and 29 days in turn
    return {int(year), int(month) + 1, int(rest - (month * 59 + 1) / 2) + 1};
}

/// The day on which the player got an award.
std::string DateText(std::uint64_t seconds) {
    const engine::Date date = core::FromLocalSeconds(static_cast<std::int64_t>(seconds));
    const bool isHijri = Texts().IsArabic() && Texts().UseHijriCalendar();
    const Day day = isHijri ? ToHijri(date) : Day{date.Year(), date.Month(), date.Day()};
    return engine::Format(
        Texts().GetValueByKey("awards_date_mask"_text), day.DayOfMonth, day.Month, day.Year);
}

std::string TitleOf(const AwardsCatalogAwardMetaModel& meta) {
    if (meta.Is(AwardBackendType::tournaments)) return Texts().GetValueByKey("tournaments_award_key"_text);
    const auto title = meta.localization.find("title");
    return title == meta.localization.end() ? "" : title->second;
}

/// How far the bar of a cup is filled.
float ProgressOf(const Award& cup, bool isShownAtZero) {
    constexpr float least = 0.08f;  // as long as the bar is high, so that its round ends meet
    if (cup.CurrentValue == 0 || cup.RequiredValue == 0) return isShownAtZero ? least : 0;
    const float progress = static_cast<float>(cup.CurrentValue) / static_cast<float>(cup.RequiredValue);
    return std::clamp(progress, least, 1.0f);
}

void AddYear(std::vector<ShelfRow>& rows, int year, std::vector<ShelfAward> awards, int columns) {
    rows.push_back({.Year = std::to_string(year)});
    for (std::size_t i = 0; i < awards.size(); ++i) {
        if (i % static_cast<std::size_t>(columns) == 0) rows.emplace_back();
        rows.back().Awards.push_back(std::move(awards[i]));
    }
}

}  // namespace

std::vector<ShelfRow> Shelves::Challenges() const {
    using Latest = std::greater<>;
    std::map<int, std::map<int, const Award*, Latest>, Latest> years;
    for (const auto* cup : Manager.Cups()) {
        const auto& meta = Catalog.Find(cup->Id)->meta;
        const int month = meta.Number("dc_month"), year = meta.Number("dc_year");
        const auto state = cup->State;
        const bool isShown = state == AwardState::Accepted || state == AwardState::Locked;
        if (!isShown || month < 1 || month > 12 || year < 1) continue;
        const Award*& place = years[year][month];
        // A month may have two cups. The won one is shown, or the one with more days.
        const bool isTaken = place && place->State == AwardState::Accepted;
        const bool isFuller = !place || place->CurrentValue < cup->CurrentValue;
        if (state == AwardState::Accepted || (!isTaken && isFuller)) place = cup;
    }
    std::vector<ShelfRow> rows;
    for (const auto& [year, months] : years) {
        std::vector<ShelfAward> awards;
        for (const auto& [month, cup] : months) {
            const bool isWon = cup->IsComplete();
            awards.push_back({.Id = cup->Id,
                .Look = {.IsWon = isWon},
                .Title = Texts().GetValueByKey(engine::Format("month_full_{0:00}", month)),
                .Line = isWon ? Texts().GetValueByKey("um_awards_dc_completed"_text)
                              : engine::Format(Texts().GetValueByKey("awards_challenges_progress"_text),
                                    cup->CurrentValue,
                                    cup->RequiredValue),
                .IsCup = true,
                .Progress = isWon ? std::nullopt : std::optional(ProgressOf(*cup, ShowProgressOnZero)),
                .Year = year,
                .Month = month,
                .IsNew = News.contains(cup->Id)});
        }
        AddYear(rows, year, std::move(awards), Columns);
    }
    return rows;
}

std::vector<ShelfRow> Shelves::Events() const {
    auto won = Manager.EventAwards();
    std::erase_if(won, [](const auto* award) { return award->State != AwardState::Accepted; });
    std::ranges::stable_sort(won, std::greater<>(), &Award::Received);
    std::map<int, std::vector<ShelfAward>, std::greater<>> years;
    for (const auto* award : won) {
        const auto valueOf = [&](std::uint16_t key) {
            const auto found = award->AdditionalParams.find(key);
            return found == award->AdditionalParams.end() ? 0 : found->second;
        };
        const auto time = award->Received;
        years[core::FromLocalSeconds(static_cast<std::int64_t>(time)).Year()].push_back({.Id = award->Id,
            .Look = {.Crown = MedalSubType(valueOf(CrownKey)), .Rank = valueOf(RankKey)},
            .Title = TitleOf(Catalog.Find(award->Id)->meta),
            .Line = DateText(time),
            .IsNew = News.contains(award->Id)});
    }
    std::vector<ShelfRow> rows;
    for (auto& [year, awards] : years) AddYear(rows, year, std::move(awards), Columns);
    return rows;
}

}  // namespace awards
