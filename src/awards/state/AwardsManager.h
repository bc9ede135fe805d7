#pragma once

#include "awards/AwardsSettings.h"
#include "awards/server/AwardRecords.h"
#include "awards/state/AwardsData.h"
#include "core/storage/SavedRecord.h"
#include "engine/base/Event.h"

#include <memory>
#include <set>
#include <vector>

namespace awards {

class AwardsCatalog;

/// The player's awards. Features give them; the container has it, and none in a game without awards:
///
///     if (auto* awards = core::ProjectContext::GetInstance<awards::AwardsManager>())
///         awards->Claim(medal, AwardType::Event, MedalSubType::Silver, 2);
///
/// Who claims at its own start names `services::IAwardsInitializer` among the needs of its `Service`: with
/// awards or without, it has started then.
///
/// What is claimed is saved with the `core::Deed` it belongs to, and told to the player's profile later,
/// through restarts and days without a network. Nobody needs to keep whether they claimed already.
class AwardsManager final : public engine::Tracked {
public:
    AwardsManager(core::LocalStorage& storage,
        const AwardsCatalog& catalog,
        std::shared_ptr<const AwardsManagerSettings> settings);

    /// Gives the player an award. It counts once, however often it is claimed; 0 is no award.
    /// A cup begins empty and is won through `SetCup`. Crown and rank belong to the medals of tournaments;
    /// they can be added by a later claim.
    void Claim(
        std::uint32_t id, AwardType kind, MedalSubType crown = MedalSubType::None, std::uint32_t rank = 0);

    /// How full a claimed cup is; one that wasn't claimed stays away. All days done: it is won, and stays so
    /// whatever is said later. It counts as new if it was seen filling before.
    void SetCup(std::uint32_t id, int days, int needed);

    /// Won, on whichever device.
    bool HasCup(std::uint32_t id) const;

    /// The number of a month's cup: 202608.
    static constexpr std::uint32_t CupOf(int year, int month) {
        return static_cast<std::uint32_t>(year * 100 + month);
    }
    /// The number of a tournament's medal: the day on which it ends, 20260816.
    static constexpr std::uint32_t MedalOf(int year, int month, int day) {
        return CupOf(year, month) * 100 + static_cast<std::uint32_t>(day);
    }
    /// The kind of an award by its number. Awards of live events have the smallest numbers.
    static constexpr AwardBackendType TypeOf(std::uint32_t id) {
        if (id < CupOf(1900, 1)) return AwardBackendType::liveops;
        return id < CupOf(10'000, 1) ? AwardBackendType::dc : AwardBackendType::tournaments;
    }

    engine::Event<> Changed;  // awards, or how full they are

    // ---- For the shelves

    std::vector<ActiveOptions> Tabs() const;
    /// What shows of each kind, in the order of the claims: awards that the catalog knows, of each set the
    /// weightiest.
    std::vector<const Award*> Cups() const { return Shown(ActiveOptions::Challenges); }
    std::vector<const Award*> EventAwards() const { return Shown(ActiveOptions::Events); }

    int NewCount(ActiveOptions tab) const;
    int NewCount() const { return static_cast<int>(NewAwards().size()); }
    std::set<std::uint32_t> NewAwards() const;  // on all tabs that there are
    void SetWatched(ActiveOptions tab);
    engine::Event<> NewCountChanged;
    /// Tells it after a change of what is known about awards.
    void CheckNew();

    // ---- For the player's profile

    /// Those that it hasn't confirmed yet.
    UserClaimedAwardsModel Pending() const;
    void Confirm(const std::vector<UserClaimedAwardModel>& confirmed);
    /// Adds what the player has won elsewhere.
    void Merge(const std::vector<UserAwardsResponseAwardModel>& remote);

    /// All that is won, for another machine, and back.
    AwardsSyncData Export() const;
    void Import(const AwardsSyncData& awards);

    AwardsDataModel& Data() { return *_data; }
    void Save() { _data.SaveLater(); }
    /// There was no file, or none that could be read.
    bool IsNew() const {
        (void)*_data;  // it is read at its first use
        return _isNew;
    }

private:
    bool Add(Award award);
    bool Fill(std::uint32_t cup, int days, int needed, bool isSeen);
    void AddWonElsewhere(std::vector<Award> awards);
    void TellChange();
    std::vector<const Award*> Shown(ActiveOptions tab) const;
    std::vector<const Award*> Unseen(ActiveOptions tab) const;

    const AwardsCatalog& _catalog;
    std::shared_ptr<const AwardsManagerSettings> _settings;
    bool _isNew = false;
    core::SavedRecord<AwardsDataModel> _data;
};

}  // namespace awards
