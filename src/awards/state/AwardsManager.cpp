#include "awards/state/AwardsManager.h"

#include "awards/Reports.h"
#include "awards/server/AwardsCatalog.h"
#include "core/container/ProjectContext.h"
#include "core/data/ApplicationUtils.h"
#include "core/runtime/DateNumbers.h"
#include "core/storage/Backups.h"
#include "core/storage/OldData.h"
#include "engine/base/Clock.h"
#include "services/features/IDailyChallengeFacade.h"

#include <algorithm>
#include <iterator>
#include <unordered_map>
#include <utility>

namespace awards {

namespace {

constexpr auto fileName = "ModuleData";

std::uint64_t Now() {
    return static_cast<std::uint64_t>(core::ToLocalSeconds(engine::Clock().Now()));
}

template <class T>
T* FindIn(std::vector<T>& awards, std::uint32_t id) {
    const auto found = std::ranges::find(awards, id, &T::Id);
    return found == awards.end() ? nullptr : &*found;
}

engine::Path FolderPath() {
    return core::ApplicationUtils::OpsResources() / Folder;
}

/// Older games wrote one file, without copies.
core::LocalStorage& TakeOldFile(core::LocalStorage& storage) {
    const engine::Path file = FolderPath() / fileName;
    if (engine::Files().Exists(file)) core::OldData(storage).TryMigrate({fileName, FolderPath(), {file}});
    return storage;
}

}  // namespace

AwardsManager::AwardsManager(core::LocalStorage& storage,
    const AwardsCatalog& catalog,
    std::shared_ptr<const AwardsManagerSettings> settings)
    : _catalog(catalog), _settings(std::move(settings)),
      _data(TakeOldFile(storage),
          FolderPath(),
          fileName,
          {.Begin =
                  [this] {
                      _isNew = true;
                      return AwardsDataModel{.Options = _settings->Options};
                  },
              .Mend =
                  [this](AwardsDataModel& data) {  // a tab never goes again
                      data.Options = ActiveOptions(int(data.Options) | int(_settings->Options));
                  },
              .Report = [this](const core::SavedRecordFault& fault) { KeepUnreadable(fault); }}) {}

void AwardsManager::KeepUnreadable(const core::SavedRecordFault& fault) {
    using Kind = core::SavedRecordFault::Kind;
    using Reason = core::HandledExceptionReason;
    switch (fault.What) {
    case Kind::NotStorable:
        return Failures.Report(fileName, "serialize_error");
    case Kind::NotWritten:
        return Failures.Report(fileName, Reason::write_exception);
    case Kind::BadCopy:
        return Failures.Report(fileName, Reason::parse_error);
    case Kind::Lost:
        break;
    }
    constexpr int anyNumber = 100;
    const auto copies = core::Backups::Find(fault.File, anyNumber).Files;
    if (copies.empty()) return;
    const bool wasRead = fault.Why == engine::NameOf(core::ReadFailureReason::None);
    const auto bytes = engine::Files().Read(copies.back());
    if (!wasRead || !bytes || !engine::Files().Write(FolderPath() / "ModuleData.unreadable", *bytes))
        Failures.Report(fileName, Reason::read_exception);
}

AwardChallengeModel* AwardsManager::FindCup(std::uint32_t id) {
    return FindIn(_data->ChallengeModels, id);
}
AwardEventModel* AwardsManager::FindEventAward(std::uint32_t id) {
    return FindIn(_data->EventModels, id);
}

// ---- Claims

bool AwardsManager::Add(std::uint32_t id, AwardType kind, Award how, AwardParams params) {
    if (id == 0) return false;
    how.Id = id;
    how.Kind = kind;
    if (kind == AwardType::Challenge) {
        if (FindCup(id)) return false;
        how.State = AwardState::Locked;
        _data->ChallengeModels.push_back({how});
        return true;
    }
    if (kind != AwardType::Event) return false;
    if (AwardEventModel* known = FindEventAward(id)) {
        if (known->AdditionalParams.size() >= params.size()) return false;
        known->AdditionalParams = std::move(params);  // time and marks stay
        return true;
    }
    how.State = AwardState::Accepted;
    _data->EventModels.push_back({how, std::move(params)});
    return true;
}

void AwardsManager::Claim(std::uint32_t id, AwardType kind, MedalSubType crown, std::uint32_t rank) {
    AwardParams params;
    if (crown != MedalSubType::None) params = {{CrownKey, std::uint32_t(crown)}, {RankKey, rank}};
    // A cup is told to the profile once it is won.
    const Award how{.Received = Now(), .IsSyncRequired = kind == AwardType::Event};
    if (Add(id, kind, how, std::move(params))) TellChange();
}

bool AwardsManager::Fill(AwardChallengeModel* cup, int days, int needed, bool isSeen) {
    if (!cup) return false;
    const bool isWon = cup->State == AwardState::Accepted;
    const bool wasFull = cup->RequiredValue == cup->CurrentValue;
    if (isWon && wasFull) return false;
    bool isChanged = cup->CurrentValue != days || cup->RequiredValue != needed;
    if (!isWon && needed > 0 && days == needed) {
        cup->State = AwardState::Accepted;
        cup->Received = Now();
        cup->IsSyncRequired = true;
        // One that is claimed and full in the same moment comes from an earlier game: nothing new.
        cup->IsWatched = isSeen || wasFull;
        isChanged = true;
    }
    cup->CurrentValue = days;
    cup->RequiredValue = needed;
    return isChanged;
}

void AwardsManager::SetCup(std::uint32_t id, int days, int needed) {
    if (Fill(FindCup(id), days, needed, false)) TellChange();
}

bool AwardsManager::HasCup(std::uint32_t id) const {
    const auto cup = std::ranges::find(_data->ChallengeModels, id, &AwardChallengeModel::Id);
    return cup != _data->ChallengeModels.end() && cup->IsComplete();
}

void AwardsManager::TellChange() {
    const int count = NewCount();
    const bool isNews = std::exchange(_data->TotalUnwatched, count) != count;
    Save();
    Changed.Raise();
    if (isNews) NewCountChanged.Raise();
}

// ---- Shelves

std::vector<ActiveOptions> AwardsManager::Tabs() const {
    std::vector<ActiveOptions> tabs;
    for (const auto tab : {ActiveOptions::Challenges, ActiveOptions::Events}) {
        if (int(_data->Options) & int(tab)) tabs.push_back(tab);
    }
    // Without daily levels no cup will ever come.
    const auto* daily = core::ProjectContext::TryGetInstance<services::IDailyChallengeFacade>();
    if (daily && !daily->IsEnabled() && Cups().empty()) std::erase(tabs, ActiveOptions::Challenges);
    return tabs;
}

template <class T>
std::vector<const T*> AwardsManager::Weightiest(const std::vector<T>& awards) const {
    struct Winner {
        const T* Award;
        int Weight;
    };
    std::vector<Winner> winners;  // in the order in which their sets were met
    std::unordered_map<std::uint32_t, std::size_t> bySet;
    std::vector<const T*> single;
    for (const T& award : awards) {
        const auto* known = _catalog.Find(award.Id);
        if (!known) continue;
        const auto& meta = known->meta;
        if (meta.set_id == 0) {
            single.push_back(&award);
            continue;
        }
        const auto [place, isFirst] = bySet.emplace(meta.set_id, winners.size());
        if (isFirst) winners.push_back({&award, meta.weight});
        Winner& winner = winners[place->second];
        if (meta.weight > winner.Weight) winner = {&award, meta.weight};
    }
    std::vector<const T*> shown;
    std::ranges::transform(winners, std::back_inserter(shown), &Winner::Award);
    shown.insert(shown.end(), single.begin(), single.end());
    return shown;
}

std::vector<const AwardChallengeModel*> AwardsManager::Cups() const {
    return Weightiest(_data->ChallengeModels);
}
std::vector<const AwardEventModel*> AwardsManager::EventAwards() const {
    return Weightiest(_data->EventModels);
}

namespace {

bool IsUnseen(const Award* award) {
    return award->State == AwardState::Accepted && !award->IsWatched;
}

}  // namespace

int AwardsManager::NewCount(ActiveOptions tab) const {
    if (!_settings->ShowNewAwardsBadges) return 0;
    return static_cast<int>(tab == ActiveOptions::Challenges
                                ? std::ranges::count_if(Cups(), IsUnseen)
                                : std::ranges::count_if(EventAwards(), IsUnseen));
}

std::set<std::uint32_t> AwardsManager::NewAwards() const {
    std::set<std::uint32_t> news;
    if (!_settings->ShowNewAwardsBadges) return news;
    for (const Award* award : Cups()) {
        if (IsUnseen(award)) news.insert(award->Id);
    }
    for (const Award* award : EventAwards()) {
        if (IsUnseen(award)) news.insert(award->Id);
    }
    return news;
}

void AwardsManager::SetWatched(ActiveOptions tab) {
    bool isChanged = false;
    const auto watch = [&](Award* award) {
        if (!IsUnseen(award)) return;
        award->IsWatched = true;
        isChanged = true;
    };
    if (tab == ActiveOptions::Challenges) {
        for (const auto* cup : Cups()) watch(FindCup(cup->Id));
    } else {
        for (const auto* award : EventAwards()) watch(FindEventAward(award->Id));
    }
    if (!isChanged) return;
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
    for (const auto& cup : _data->ChallengeModels) {
        if (cup.IsSyncRequired) pending.awards.push_back({cup.Id, cup.Received, {}});
    }
    for (const auto& award : _data->EventModels) {
        if (!award.IsSyncRequired) continue;
        pending.awards.push_back({award.Id, award.Received, award.AdditionalParams});
    }
    return pending;
}

void AwardsManager::Confirm(const std::vector<UserClaimedAwardModel>& confirmed) {
    bool isChanged = false;
    for (const auto& each : confirmed) {
        for (Award* award :
            {static_cast<Award*>(FindCup(each.id)), static_cast<Award*>(FindEventAward(each.id))}) {
            if (award && std::exchange(award->IsSyncRequired, false)) isChanged = true;
        }
    }
    if (isChanged) Save();
}

void AwardsManager::Merge(const std::vector<UserAwardsResponseAwardModel>& remote) {
    bool isChanged = false;
    for (const auto& award : remote) {
        const bool isCup = award.type == engine::NameOf(AwardBackendType::dc);
        const Award how{.Received = award.obtained_at, .IsWatched = true};
        const bool isHeld = FindCup(award.id) || FindEventAward(award.id);
        if (!isHeld &&
            Add(award.id, isCup ? AwardType::Challenge : AwardType::Event, how, award.additional_params))
            isChanged = true;
        // How many days it took stays with the device on which it was won.
        if (isCup && Fill(FindCup(award.id), 1, 1, true)) isChanged = true;
    }
    if (isChanged) TellChange();
}

AwardsSyncData AwardsManager::Export() const {
    AwardsSyncData all;
    for (const auto& cup : _data->ChallengeModels) {
        if (cup.IsComplete()) all.ChallengeAwardsDict[cup.Id] = cup.Received;
    }
    for (const auto& award : _data->EventModels) {
        if (award.State == AwardState::Accepted) all.EventAwardsDict[award.Id] = award.Received;
    }
    return all;
}

void AwardsManager::Import(const AwardsSyncData& awards) {
    bool isChanged = false;
    for (const auto& [kind, byId] : {std::pair(AwardType::Challenge, &awards.ChallengeAwardsDict),
             std::pair(AwardType::Event, &awards.EventAwardsDict)}) {
        for (const auto& [id, time] : *byId) {
            const Award how{.Received = time, .IsWatched = true, .IsSyncRequired = true};
            if (Add(id, kind, how, {})) isChanged = true;
            if (kind == AwardType::Challenge && Fill(FindCup(id), 1, 1, true)) isChanged = true;
        }
    }
    if (isChanged) TellChange();
}

}  // namespace awards
