#include "awards/state/AwardsManager.h"

#include "awards/Reports.h"
#include "awards/server/AwardsCatalog.h"
#include "core/container/ProjectContext.h"
#include "core/data/ApplicationUtils.h"
#include "core/runtime/DateNumbers.h"
#include "core/storage/Backups.h"
#include "core/storage/Deed.h"
#include "core/storage/OldData.h"
#include "engine/base/Clock.h"
#include "engine/run/Posted.h"
#include "services/features/IDailyChallengeFacade.h"

#include <algorithm>
#include <type_traits>
#include <unordered_map>
#include <utility>

namespace awards {

namespace {

constexpr auto FileName = "ModuleData";

std::uint64_t Now() {
    return static_cast<std::uint64_t>(core::ToLocalSeconds(engine::Clock().Now()));
}

/// All awards on these tabs, from both lists of the stored data.
template <class Data>
auto AwardsIn(Data& data, ActiveOptions tabs = ActiveOptions::All) {
    using Each = std::conditional_t<std::is_const_v<Data>, const Award, Award>;
    std::vector<Each*> awards;
    const auto add = [&](auto& list, ActiveOptions tab) {
        if (!(int(tabs) & int(tab))) return;
        for (Each& award : list) awards.push_back(&award);
    };
    add(data.ChallengeModels, ActiveOptions::Challenges);
    add(data.EventModels, ActiveOptions::Events);
    return awards;
}

template <class Data>
auto* Find(Data& data, std::uint32_t id, ActiveOptions tabs = ActiveOptions::All) {
    const auto awards = AwardsIn(data, tabs);
    const auto found = std::ranges::find(awards, id, &Award::Id);
    return found == awards.end() ? nullptr : *found;
}

engine::Path FolderPath() {
    return core::ApplicationUtils::OpsResources() / Folder;
}

/// Takes over the player's awards from older games, which wrote a single file without copies.
core::LocalStorage& TakeOldFile(core::LocalStorage& storage) {
    core::OldData(storage).MigrateInPlace(FolderPath(), FileName);
    return storage;
}

/// If no copy of the file with the player's awards can be read, the newest copy is kept for repairs, among
/// the saves, which are deleted with the player's data.
void Report(const core::SavedRecordFault& fault) {
    using Kind = core::SavedRecordFault::Kind;
    using Reason = core::HandledExceptionReason;
    switch (fault.What) {
    case Kind::NotStorable:
        return Failures.Report(FileName, "serialize_error");
    case Kind::NotWritten:
        return Failures.Report(FileName, Reason::write_exception);
    case Kind::BadCopy:
        return Failures.Report(FileName, Reason::parse_error);
    case Kind::OlderCopy:
        return;  // the fault of the newest one has been reported
    case Kind::Lost:
        break;
    }
    if (fault.Why != engine::NameOf(core::ReadFailureReason::None))
        return Failures.Report(FileName, Reason::read_exception);
    constexpr int anyNumber = 100;
    const auto copies = core::Backups::Find(fault.File, anyNumber).Files;
    if (copies.empty()) return;
    const auto bytes = engine::Files().Read(copies.back());
    const engine::Path kept = core::ApplicationUtils::OpsSaveDirectory() / Folder / "ModuleData.unreadable";
    if (!bytes || !engine::Files().Write(kept, *bytes)) Failures.Report(FileName, Reason::read_exception);
}

}  // namespace

AwardsManager::AwardsManager(core::LocalStorage& storage,
    const AwardsCatalog& catalog,
    std::shared_ptr<const AwardsManagerSettings> settings,
    std::shared_ptr<core::IDataProvider> values)
    : _storage(storage), _catalog(catalog), _settings(std::move(settings)),
      _mergedUntil(std::move(values), "Awards.UserAwardsTimestamp"),
      _data(TakeOldFile(storage),
          FolderPath(),
          FileName,
          {.Begin =
                  [this] {
                      ForgetMerged();
                      return AwardsDataModel{.Options = _settings->Options};
                  },
              .Mend =
                  [this](AwardsDataModel& data) {  // tabs of awards that were shown once stay
                      data.Options = ActiveOptions(int(data.Options) | int(_settings->Options));
                  },
              .Report =
                  [this](const core::SavedRecordFault& fault) {
                      // An older copy may lack awards that the profile has sent.
                      if (fault.What == core::SavedRecordFault::Kind::OlderCopy) ForgetMerged();
                      Report(fault);
                  }}) {}

void AwardsManager::ForgetMerged() {
    _lastAnswer = 0;
    _mergedUntil.Forget();
}

// ---- Giving awards

bool AwardsManager::Add(Award award) {
    if (award.Id == 0 || award.Kind == AwardType::None) return false;
    const bool isCup = award.Kind == AwardType::Challenge;
    if (isCup) award.AdditionalParams.clear();  // they aren't stored, so the cup would seem new at each start
    if (Award* held = Find(*_data, award.Id, isCup ? ActiveOptions::Challenges : ActiveOptions::Events)) {
        if (held->AdditionalParams.size() >= award.AdditionalParams.size()) return false;
        // The player has the award already, and now its metal and place become known. All else stays as it
        // was.
        held->AdditionalParams = std::move(award.AdditionalParams);
        return true;
    }
    award.State = isCup ? AwardState::Locked : AwardState::Accepted;
    if (isCup) {
        _data->ChallengeModels.push_back({std::move(award)});
    } else {
        _data->EventModels.push_back({std::move(award)});
    }
    return true;
}

void AwardsManager::Claim(std::uint32_t id, AwardType kind, MedalSubType crown, std::uint32_t rank) {
    Award award{.Id = id, .Kind = kind};
    award.IsSyncRequired = kind == AwardType::Event;  // a cup is sent to the profile only when it's won
    if (crown != MedalSubType::None) {
        award.AdditionalParams = {{CrownKey, std::uint32_t(crown)}, {RankKey, rank}};
    }
    ClaimAwards({std::move(award)});
}

bool AwardsManager::ClaimAwards(std::vector<Award> awards) {
    bool isChanged = false;
    for (Award& award : awards) {
        if (award.Received == 0) award.Received = Now();
        if (Add(std::move(award))) isChanged = true;
    }
    if (isChanged) TellChange();
    return isChanged;
}

bool AwardsManager::Fill(std::uint32_t id, int days, int needed, bool isSeen) {
    Award* cup = Find(*_data, id, ActiveOptions::Challenges);
    if (!cup) return false;
    const bool isWon = cup->State == AwardState::Accepted;
    const bool wasFull = cup->RequiredValue == cup->CurrentValue;
    if (isWon && wasFull) return false;
    bool isChanged = cup->CurrentValue != days || cup->RequiredValue != needed;
    if (!isWon && needed > 0 && days == needed) {
        cup->State = AwardState::Accepted;
        cup->Received = Now();
        cup->IsSyncRequired = true;
        // If the first call of `SetCup` fills the cup, the player won it in an older game, so it isn't new.
        cup->IsWatched = isSeen || wasFull;
        isChanged = true;
    }
    cup->CurrentValue = days;
    cup->RequiredValue = needed;
    return isChanged;
}

void AwardsManager::SetCup(std::uint32_t id, int days, int needed) {
    if (Fill(id, days, needed, false)) return TellChange();
    // A won cup may not have reached the profile, so it is sent again.
    const Award* cup = Find(*_data, id, ActiveOptions::Challenges);
    if (cup && cup->IsSyncRequired) TellLater();
}

void AwardsManager::TellChange() {
    Save();
    TellLater();
}

/// The cups of several months often come together, each empty at first. Others hear of them when all are
/// filled.
void AwardsManager::TellLater() {
    engine::Post(engine::Guard(*this, [this] {
        Changed.Raise();
        CheckNew();
    }));
}

// ---- Shelves

std::vector<ActiveOptions> AwardsManager::Tabs() const {
    std::vector<ActiveOptions> tabs;
    for (const auto tab : {ActiveOptions::Challenges, ActiveOptions::Events}) {
        if (int(_data->Options) & int(tab)) tabs.push_back(tab);
    }
    // Without the daily challenge, no cup can be won.
    const auto* daily = core::ProjectContext::TryGetInstance<services::IDailyChallengeFacade>();
    if (daily && !daily->IsEnabled() && Cups().empty()) std::erase(tabs, ActiveOptions::Challenges);
    return tabs;
}

std::vector<const Award*> AwardsManager::Shown(ActiveOptions tab) const {
    std::vector<const Award*> shown, single;  // `shown`: one award of each set, in the order of the list
    std::unordered_map<std::uint32_t, std::size_t> bySet;  // the award's index in `shown`
    for (const Award* award : AwardsIn(*_data, tab)) {
        const auto* known = _catalog.Find(award->Id);
        if (!known) continue;
        if (known->meta.set_id == 0) {
            single.push_back(award);
            continue;
        }
        const auto [place, isFirst] = bySet.emplace(known->meta.set_id, shown.size());
        if (isFirst) {
            shown.push_back(award);
        } else if (known->meta.weight > _catalog.Find(shown[place->second]->Id)->meta.weight) {
            shown[place->second] = award;
        }
    }
    shown.insert(shown.end(), single.begin(), single.end());
    return shown;
}

std::vector<const Award*> AwardsManager::Unseen(ActiveOptions tab) const {
    auto awards = Shown(tab);
    std::erase_if(
        awards, [](const Award* award) { return award->State != AwardState::Accepted || award->IsWatched; });
    return awards;
}

int AwardsManager::NewCount(ActiveOptions tab) const {
    return _settings->ShowNewAwardsBadges ? static_cast<int>(Unseen(tab).size()) : 0;
}

std::set<std::uint32_t> AwardsManager::NewAwards() const {
    std::set<std::uint32_t> news;
    if (!_settings->ShowNewAwardsBadges) return news;
    for (const auto tab : Tabs()) {
        for (const Award* award : Unseen(tab)) news.insert(award->Id);
    }
    return news;
}

void AwardsManager::SetWatched(ActiveOptions tab) {
    const auto unseen = Unseen(tab);
    if (unseen.empty()) return;
    for (const Award* award : unseen) Find(*_data, award->Id, tab)->IsWatched = true;
    Save();
    CheckNew();
}

void AwardsManager::CheckNew() {
    const int count = NewCount();
    if (std::exchange(_data->TotalUnwatched, count) == count) return;
    Save();
    NewCountChanged.Raise();
}

// ---- The player's profile

UserClaimedAwardsModel AwardsManager::Pending() const {
    UserClaimedAwardsModel pending;
    for (const Award* award : AwardsIn(*_data)) {
        if (!award->IsSyncRequired || award->Id == 0) continue;  // older games kept cups without a number
        pending.awards.push_back({award->Id, award->Received, award->AdditionalParams});
    }
    return pending;
}

void AwardsManager::Confirm(const std::vector<UserClaimedAwardModel>& confirmed) {
    bool isChanged = false;
    for (Award* award : AwardsIn(*_data)) {
        if (!std::ranges::count(confirmed, award->Id, &UserClaimedAwardModel::id)) continue;
        if (std::exchange(award->IsSyncRequired, false)) isChanged = true;
    }
    if (isChanged) Save();
}

void AwardsManager::AddWonElsewhere(std::vector<Award> awards) {
    bool isChanged = false;
    for (Award& award : awards) {
        const std::uint32_t id = award.Id;
        const bool isCup = award.Kind == AwardType::Challenge;
        award.IsWatched = true;
        // `Add` also completes a medal that the player has, if its metal and place weren't known yet.
        const auto others = isCup ? ActiveOptions::Events : ActiveOptions::Challenges;
        if (!Find(*_data, id, others) && Add(std::move(award))) isChanged = true;
        // Only the device on which the cup was won has its number of days.
        if (isCup && Fill(id, 1, 1, true)) isChanged = true;
    }
    if (isChanged) TellChange();
}

void AwardsManager::Merge(const UserAwardsResponseModel& remote) {
    std::vector<Award> won;
    for (const auto& [id, type, time, params] : remote.awards) {
        if (type == engine::NameOf(AwardBackendType::dc)) {
            won.push_back({.Id = id, .Kind = AwardType::Challenge, .Received = time});
        } else {
            won.push_back({.Id = id, .Kind = AwardType::Event, .Received = time, .AdditionalParams = params});
        }
    }
    const core::Deed deed(_storage);
    AddWonElsewhere(std::move(won));
    // If the game is killed before the awards are saved, its next start must ask for them again.
    _lastAnswer = remote.timestamp;
    deed.WhenSafe(*this, [this] {
        if (_lastAnswer > 0) _mergedUntil.Set(_lastAnswer);
    });
}

AwardsSyncData AwardsManager::Export() const {
    AwardsSyncData all;
    for (const auto& cup : _data->ChallengeModels) {
        if (cup.IsComplete()) all.ChallengeAwardsDict[cup.Id] = cup.Received;
    }
    for (const auto& award : _data->EventModels) {
        if (award.State != AwardState::Accepted) continue;
        all.EventAwardsDict[award.Id] = award.Received;
        if (!award.AdditionalParams.empty()) all.EventAwardsParams[award.Id] = award.AdditionalParams;
    }
    return all;
}

void AwardsManager::Import(const AwardsSyncData& awards) {
    std::vector<Award> won;
    for (const auto& [id, time] : awards.ChallengeAwardsDict) {
        won.push_back({.Id = id, .Kind = AwardType::Challenge, .Received = time, .IsSyncRequired = true});
    }
    for (const auto& [id, time] : awards.EventAwardsDict) {
        const auto params = awards.EventAwardsParams.find(id);
        won.push_back({.Id = id,
            .Kind = AwardType::Event,
            .Received = time,
            .IsSyncRequired = true,
            .AdditionalParams = params == awards.EventAwardsParams.end() ? AwardParams() : params->second});
    }
    AddWonElsewhere(std::move(won));
}

}  // namespace awards
