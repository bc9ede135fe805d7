#pragma once

#include "awards/AwardsSettings.h"
#include "awards/server/AwardRecords.h"
#include "awards/state/AwardsData.h"
#include "awards/state/KeptValue.h"
#include "core/storage/SavedRecord.h"
#include "engine/base/Event.h"

#include <memory>
#include <set>
#include <vector>

namespace awards {

class AwardsCatalog;

/// The player's awards. Features get this object from the container and add awards. A game without awards
/// doesn't have it:
///
///     if (auto* awards = core::ProjectContext::GetInstance<awards::AwardsManager>())
///         awards->Claim(medal, AwardType::Event);
///
/// A feature that gives awards at its own start must name `services::IAwardsInitializer` among the needs of
/// its `Service`. Then the awards have started before, if there are any.
///
/// Awards are saved in the open `core::Deed`, and sent to the player's profile later, even after restarts and
/// days without a network. Features needn't remember whether they gave an award already.
class AwardsManager final : public engine::Tracked {
public:
    AwardsManager(core::LocalStorage& storage,
        const AwardsCatalog& catalog,
        std::shared_ptr<const AwardsManagerSettings> settings,
        std::shared_ptr<core::IDataProvider> values);

    /// Gives the player an award. It counts only once, even if it's given again. 0 is no award. A cup is
    /// empty at first; `SetCup` fills it. An award may have a crown with the player's place, also by a later
    /// call.
    void Claim(
        std::uint32_t id, AwardType kind, MedalSubType crown = MedalSubType::None, std::uint32_t rank = 0);

    /// Gives awards of which the feature knows more than their numbers:
    ///
    ///     awards->ClaimAwards({{.Id = medal,
    ///         .Kind = AwardType::Event,
    ///         .Received = wonAt,       // 0: now
    ///         .IsWatched = true,       // the player has seen it, so it isn't new
    ///         .IsSyncRequired = true,  // false: it stays on this device, and isn't sent to the profile
    ///         .AdditionalParams = {{RankKey, 7}, {ownKey, 12}}}});
    ///
    /// Returns false if this changed nothing, because the player has all of them.
    bool ClaimAwards(std::vector<Award> awards);

    /// Sets how full a cup is, if it was given before. When all days are done, the cup is won for good. It
    /// then counts as new, unless it was full at the first call.
    void SetCup(std::uint32_t id, int days, int needed);

    /// The number of a month's cup: 202608.
    static constexpr std::uint32_t CupOf(int year, int month) {
        return static_cast<std::uint32_t>(year * 100 + month);
    }
    /// The number of a tournament's medal: the day on which it ends, then 1 for gold, 2 for silver and so on:
    /// 202608161.
    static constexpr std::uint32_t MedalOf(int year, int month, int day, int medal) {
        return (CupOf(year, month) * 100 + static_cast<std::uint32_t>(day)) * 10 +
               static_cast<std::uint32_t>(medal);
    }
    /// The kind of an award by its number. Awards of live events have the smallest numbers.
    static constexpr AwardBackendType TypeOf(std::uint32_t id) {
        if (id < CupOf(1900, 1)) return AwardBackendType::liveops;
        return id < CupOf(10'000, 1) ? AwardBackendType::dc : AwardBackendType::tournaments;
    }

    /// Raised a moment after an award was added or a cup got more days, or if a won cup is still to be sent.
    engine::Event<> Changed;

    // ---- For the shelves

    std::vector<ActiveOptions> Tabs() const;
    /// The awards to show: of each set only the one with the highest weight, then those without a set. Awards
    /// that the catalog doesn't have are left out.
    std::vector<const Award*> Cups() const { return Shown(ActiveOptions::Challenges); }
    std::vector<const Award*> EventAwards() const { return Shown(ActiveOptions::Events); }

    int NewCount(ActiveOptions tab) const;
    int NewCount() const { return static_cast<int>(NewAwards().size()); }
    std::set<std::uint32_t> NewAwards() const;  // the numbers of new awards on all tabs
    void SetWatched(ActiveOptions tab);
    engine::Event<> NewCountChanged;
    /// Counts new awards again, because the catalog has changed.
    void CheckNew();

    // ---- For the player's profile

    /// Awards that the profile hasn't confirmed yet.
    UserClaimedAwardsModel Pending() const;
    void Confirm(const std::vector<UserClaimedAwardModel>& confirmed);
    /// Adds awards that the player has won on other devices.
    void Merge(const UserAwardsResponseModel& remote);
    /// The `timestamp` of the profile's last answer whose awards are all saved here. 0: unknown, so all
    /// awards are needed again.
    std::int64_t MergedUntil() const { return _mergedUntil.Get(); }

    /// All won awards, to copy them to another machine. `Import` adds them there.
    AwardsSyncData Export() const;
    void Import(const AwardsSyncData& awards);

    AwardsDataModel& Data() { return *_data; }
    void TellChange();  // call this after a change of `Data`: it is saved, and others hear of it

private:
    void ForgetMerged();
    bool Add(Award award);
    bool Fill(std::uint32_t cup, int days, int needed, bool isSeen);
    void AddWonElsewhere(std::vector<Award> awards);
    void Save() { _data.SaveLater(); }
    void TellLater();
    std::vector<const Award*> Shown(ActiveOptions tab) const;
    std::vector<const Award*> Unseen(ActiveOptions tab) const;

    core::LocalStorage& _storage;
    const AwardsCatalog& _catalog;
    std::shared_ptr<const AwardsManagerSettings> _settings;
    KeptValue<std::int64_t> _mergedUntil;
    std::int64_t _lastAnswer = 0;  // the latest `timestamp` for these awards; 0 after they were lost
    core::SavedRecord<AwardsDataModel> _data;
};

}  // namespace awards
