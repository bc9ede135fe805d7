#include "awards/state/LegacyAwards.h"

#include "awards/Reports.h"
#include "awards/state/AwardsManager.h"
#include "core/data/StoredPrefsDataProvider.h"
#include "core/runtime/DateNumbers.h"
#include "core/storage/Deed.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"

#include <algorithm>

namespace awards {

namespace {

constexpr auto LegacyKey = "AwardsManager.Data";
constexpr auto MigrationName = "Awards.MigrateTo200";

bool IsBefore160(const std::string& version) {
    const auto dot = version.find('.');
    if (dot == std::string::npos || version[0] == '0') return true;
    return version[0] == '1' && dot == 1 && std::atoi(version.c_str() + 2) < 6;
}

bool Waits(const AwardsManagerData::Award& award) {
    return !award.Id.empty() && award.AwardId == 0 && award.State == std::int32_t(AwardState::Accepted);
}

template <class Old, class F>
void ForAll(Old& old, F f) {
    std::ranges::for_each(old.MedalsChallenges, f);
    std::ranges::for_each(old.MedalsEvents, f);
}

}  // namespace

void AwardsManagerData::Award::Fields(engine::Visitor& visit) {
    VISIT(Id, State);
    visit("award_type", Type);
    visit("received_timestamp", ReceivedTimestamp);
    visit("is_watched", IsWatched);
    visit("award_id", AwardId);
    visit("is_migrated", IsMigrated);
    visit("RequiredValue", RequiredValue);
    visit("CurrentValue", CurrentValue);
    visit("Month", Month);
    visit("Year", Year);
}

void AwardsManagerData::Fields(engine::Visitor& visit) {
    visit("VersionStr", VersionStr);
    visit("MedalsChallenges", MedalsChallenges);
    visit("MedalsEvents", MedalsEvents);
    visit("Options", Options);
}

LegacyAwards::LegacyAwards(
    core::LocalStorage& storage, AwardsManager& manager, std::shared_ptr<core::IDataProvider> values)
    : _storage(storage), _manager(manager),
      _values(values ? std::move(values) : std::make_shared<core::StoredPrefsDataProvider>()),
      _old(_values->GetValue(LegacyKey, AwardsManagerData())) {
    storage.UserDataRemoved.Add(*this, [this] {
        _old = {};
        _values->Delete(LegacyKey);
        _values->ForceSave();
    });
    if (!IsBefore160(_old.VersionStr)) return;
    for (auto& cup : _old.MedalsChallenges)
        cup.Id = engine::Format("{0:00}{1:00}", cup.Month, cup.Year % 100);
}

std::vector<std::string> LegacyAwards::Unresolved() const {
    std::vector<std::string> names;
    ForAll(_old, [&](const auto& award) {
        if (Waits(award)) names.push_back(award.Id);
    });
    return names;
}

bool LegacyAwards::IsMoved() const {
    bool isMoved = _manager.Data().IsDataMigratedToAwardsApi;
    ForAll(_old, [&](const auto& award) { isMoved &= award.AwardId == 0 || award.IsMigrated; });
    return isMoved;
}

bool LegacyAwards::Add(const std::vector<AwardEvent>& awards) {
    auto& known = _old.MedalsEvents;
    const std::size_t before = known.size();
    for (const AwardEvent& award : awards) {
        if (award.Id.empty() || std::ranges::count(known, award.Id, &AwardsManagerData::Award::Id)) continue;
        known.push_back(award);
        known.back().IsWatched = true;
        known.back().IsMigrated = false;
    }
    if (known.size() == before) return false;
    _values->SetValue(LegacyKey, _old);
    _values->ForceSave();
    return true;
}

void LegacyAwards::Move(
    const std::vector<std::string>& asked, const std::vector<AwardsMigrationResponseAwardModel>& numbers) {
    using core::HandledExceptionReason;
    for (const auto& [number, name] : numbers) {
        bool isKnown = false;
        ForAll(_old, [&, number = number, &name = name](auto& award) {
            if (!Waits(award) || award.Id != name) return;
            award.AwardId = number;
            isKnown = true;
        });
        if (!isKnown)
            Failures.Report(MigrationName, HandledExceptionReason::invalid_value, name, "unknown_award");
    }
    const auto left = Unresolved();
    // Awards that were added since the question aren't missing.
    const auto missing = std::ranges::find_first_of(left, asked);
    if (missing != left.end())
        Failures.Report(
            MigrationName, HandledExceptionReason::invalid_value, {}, "missing award: " + *missing);

    AwardsDataModel& data = _manager.Data();
    data.Options = ActiveOptions(int(data.Options) | (_old.Options & int(ActiveOptions::All)));
    const auto move = [](auto& to, AwardType kind, AwardsManagerData::Award& from) {
        if (from.AwardId == 0 || std::exchange(from.IsMigrated, true)) return;
        const auto held = std::ranges::find(to, from.AwardId, &Award::Id);
        // The calendar may have added the same cup already. If it was won in the older game, it stays won.
        const bool isWonOnlyThen = held != to.end() && held->State != AwardState::Accepted &&
                                   from.State == std::int32_t(AwardState::Accepted);
        if (held != to.end() && !isWonOnlyThen) return;
        auto& award = held != to.end() ? *held : to.emplace_back();
        award.Id = from.AwardId;
        award.Kind = kind;
        award.State = AwardState(from.State);
        const auto time = core::FromSecondsPrecision(from.ReceivedTimestamp, engine::Clock().Now());
        award.Received = static_cast<std::uint64_t>(core::ToLocalSeconds(time));
        award.IsWatched = from.IsWatched;
        award.RequiredValue = from.RequiredValue;
        award.CurrentValue = from.CurrentValue;
        award.IsSyncRequired = kind == AwardType::Event || award.IsComplete();
    };
    for (auto& cup : _old.MedalsChallenges) move(data.ChallengeModels, AwardType::Challenge, cup);
    for (auto& medal : _old.MedalsEvents) move(data.EventModels, AwardType::Event, medal);
    data.VersionStr = Version;
    data.IsDataMigratedFromLegacy = true;
    data.IsDataMigratedToAwardsApi = left.empty();

    const core::Deed deed(_storage);
    _manager.TellChange();
    if (!_values->HasKey(LegacyKey)) return;
    deed.WhenSafe(*this, [this] {
        if (Unresolved().empty()) {
            _values->Delete(LegacyKey);
        } else {
            _values->SetValue(LegacyKey, _old);
        }
        _values->ForceSave();
    });
}

}  // namespace awards
