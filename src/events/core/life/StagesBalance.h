#pragma once

#include "core/serializer/StoredForm.h"
#include "events/core/life/EventsReward.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace events {

class LevelsPackage;

/// What the levels of an event give, as its package says. Maps and postcards share this record; maps don't
/// use all of it. The player gets an award or reward after winning its number of levels.
struct StagesBalance {
    struct BalanceMeta {
        bool IsUniversal = false;  // the event may use the game's next levels as its own
        bool IsPreview = false;    // postcards show a preview of the chosen level, if the game has one
    };
    struct Award {
        std::uint32_t AwardValue = 0;
        std::uint32_t Level = 0;
    };
    struct Reward {
        core::StoredEnum<EventsRewardType> RewardType = EventsRewardType::Hints;
        std::uint32_t Level = 0;
        std::uint32_t Amount = 0;
    };
    struct Level {
        std::string LevelId;
        std::uint32_t Difficulty = 0;
        std::uint32_t Meta = 0;  // for the preview, which knows its meaning
        std::uint32_t BackgroundId = 0;
    };
    struct Stage {
        std::vector<Level> Levels;
    };
    struct Avatar {
        std::uint32_t AvatarValue = 0;
        std::uint32_t Level = 0;
    };

    BalanceMeta Meta;
    std::vector<Award> Awards;  // in the order of their levels
    std::vector<Reward> Rewards;
    std::vector<Stage> Stages;
    std::vector<Avatar> Avatars;  // packages may have some, but these events give none

    /// The number of levels in the first `stages` stages, or in all.
    std::uint32_t LevelCount(std::size_t stages = SIZE_MAX) const;
    std::vector<EventsReward> RewardsAt(std::uint32_t levelsWon) const;
    std::optional<std::uint32_t> AwardValueAt(std::uint32_t levelsWon) const;

    /// The reason why this balance can't be used; empty: it can. Each stage must end with its one award. With
    /// `mayOneStageGiveMore`, an event with a single stage may have more awards in it.
    std::string Faults(
        bool mayOneStageGiveMore, const std::function<std::string(const Stage&)>& faultOfStage = {}) const;

    /// Reads the balance for this segment of players, "NAME_3". If there is none, reads the balance for all
    /// players, "NAME", and sets `segment` to 0. Calls `report` for each balance that is missing or can't be
    /// used.
    static std::optional<StagesBalance> Read(const LevelsPackage& levels,
        std::string_view name,
        std::uint8_t& segment,
        const std::function<std::string(const StagesBalance&)>& faultsOf,
        const std::function<void(const std::string& fault, bool isDamaged)>& report);
};

}  // namespace events

template <>
inline constexpr auto core::StoredForm<events::StagesBalance::BalanceMeta> = core::Record({.Class = 2},
    core::Stored(1, &events::StagesBalance::BalanceMeta::IsUniversal),
    core::Stored(2, &events::StagesBalance::BalanceMeta::IsPreview));
template <>
inline constexpr auto core::StoredForm<events::StagesBalance::Award> = core::Record({.Class = 3},
    core::Stored(1, &events::StagesBalance::Award::AwardValue),
    core::Stored(2, &events::StagesBalance::Award::Level));
template <>
inline constexpr auto core::StoredForm<events::StagesBalance::Reward> = core::Record({.Class = 4},
    core::Stored(1, &events::StagesBalance::Reward::RewardType),
    core::Stored(2, &events::StagesBalance::Reward::Level),
    core::Stored(3, &events::StagesBalance::Reward::Amount));
template <>
inline constexpr auto core::StoredForm<events::StagesBalance::Level> = core::Record({.Class = 6},
    core::Stored(1, &events::StagesBalance::Level::LevelId),
    core::Stored(2, &events::StagesBalance::Level::Difficulty),
    core::Stored(3, &events::StagesBalance::Level::Meta),
    core::Stored(4, &events::StagesBalance::Level::BackgroundId));
template <>
inline constexpr auto core::StoredForm<events::StagesBalance::Stage> = core::Record(
    {.Class = 5}, core::StoredArray(1, &events::StagesBalance::Stage::Levels));
template <>
inline constexpr auto core::StoredForm<events::StagesBalance::Avatar> = core::Record({.Class = 7},
    core::Stored(1, &events::StagesBalance::Avatar::AvatarValue),
    core::Stored(2, &events::StagesBalance::Avatar::Level));
template <>
inline constexpr auto core::StoredForm<events::StagesBalance> = core::Record({.Container = 1, .Class = 1},
    core::Stored(1, &events::StagesBalance::Meta),
    core::StoredArray(2, &events::StagesBalance::Awards),
    core::StoredArray(3, &events::StagesBalance::Rewards),
    core::StoredArray(4, &events::StagesBalance::Stages),
    core::StoredArray(5, &events::StagesBalance::Avatars));
