#pragma once

#include "awards/state/AwardsData.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace awards {

/// The player's awards, as features give them. Found in the container; none in a game without awards:
///
///     if (auto* awards = core::ProjectContext::GetInstance<awards::AwardsManager>())
///         awards->Claim(medal, AwardType::Event, MedalSubType::Silver, 2);
///
/// What is claimed is saved with the `core::Deed` it belongs to, and told to the player's profile later,
/// through restarts and days without a network. Nobody needs to keep whether they claimed already.
class AwardsManager : public engine::Tracked {
public:
    /// Gives the player an award. It counts once, however often it is claimed; 0 is no award.
    /// A cup begins empty and is won through `SetCup`. Crown and rank belong to the medals of tournaments.
    virtual void Claim(std::uint32_t id,
        AwardType kind,
        MedalSubType crown = MedalSubType::None,
        std::uint32_t rank = 0) = 0;

    /// How full a claimed cup is. All days done: it is won, and stays so whatever is said later.
    virtual void SetCup(std::uint32_t id, int days, int needed) = 0;

    /// The number of a month's cup: 202608.
    static constexpr std::uint32_t CupOf(int year, int month) {
        return static_cast<std::uint32_t>(year * 100 + month);
    }
    /// The number of a tournament's medal: the day on which it ends, 20260816.
    static constexpr std::uint32_t MedalOf(int year, int month, int day) {
        return CupOf(year, month) * 100 + static_cast<std::uint32_t>(day);
    }

    engine::Event<> Changed;  // awards or how full they are
};

}  // namespace awards
