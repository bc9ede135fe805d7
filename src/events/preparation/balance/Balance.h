#pragma once

#include "core/serializer/StoredForm.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Result.h"
#include "events/preparation/field/FieldState.h"

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace events {
class LevelsPackage;
}

namespace events::preparation {

struct FieldLook;

/// What counts: the event's own levels, any level of the game, or each freed arrow. Reports name it so.
enum class LevelsMode : std::uint8_t { Default = 0, AnyLevel = 1, ScorePoints = 2 };
constexpr auto Names(LevelsMode) {
    return std::array{
        engine::Named{LevelsMode::Default, "unique_levels"},
        engine::Named{LevelsMode::AnyLevel, "cross_levels"},
        engine::Named{LevelsMode::ScorePoints, "cross_levels_score"},
    };
}
/// When a won event leaves: with its popup, or when its time is over.
enum class FinishEventMode : std::uint8_t { Default = 0, ByTime = 1 };
engine::InCamelCase Names(FinishEventMode);

struct EventBalance {
    core::StoredEnum<preparation::LevelsMode> LevelsMode = preparation::LevelsMode::Default;
    core::StoredEnum<preparation::FinishEventMode> FinishEventMode = preparation::FinishEventMode::Default;

    std::string Faults() const;
};

/// What a level leads to. Ids are those of the field's items and lights.
struct LevelBalance {
    std::string LevelId;
    std::uint32_t Difficulty = 0;
    std::vector<std::uint32_t> HideItemIds, ShowItemIds, FinalHideItemIds;
};
/// The same for events that count points.
struct StepBalance {
    std::vector<std::uint32_t> HideItemIds, ShowItemIds, FinalHideItemIds;
    std::uint32_t Points = 0;
};

struct SegmentBalance {
    std::vector<std::uint32_t> StartItemIds;
    std::vector<LevelBalance> Levels;
    std::vector<StepBalance> Steps;

    /// Why it can't serve these modes; empty: it can.
    std::string Faults(std::span<const LevelsMode> modes) const;
    /// Items that the field doesn't have; empty: it has all.
    std::string FaultsWith(const FieldLook& field) const;

    /// What is on the field at first, also what a later step hides and no earlier one shows.
    std::vector<std::uint32_t> StartItems(LevelsMode mode) const;
    /// Levels that bring nothing to the field belong to the step after them.
    std::vector<FieldStep> FieldSteps(LevelsMode mode) const;
    /// -1: none has that id.
    std::int32_t IndexOf(const std::string& levelId) const;
};

/// The balance of an event's package for one variant of the game and one segment of players.
struct Balance {
    std::uint32_t Index = 0;  // among the package's balances
    EventBalance Event;
    SegmentBalance Segment;

    struct Wanted {
        std::uint32_t Variant = 0, Segment = 0;
        /// A running event goes on as it began: the segment must serve that mode, too.
        std::function<std::optional<LevelsMode>(std::uint32_t index)> StoredMode;
    };
    /// `report` hears of every failure: object, reason, message.
    using Report =
        std::function<void(const std::string& object, const char* reason, const std::string& message)>;
    static engine::Result<Balance> Read(
        const LevelsPackage& levels, const Wanted& wanted, const Report& report);
};

}  // namespace events::preparation

template <>
inline constexpr auto core::StoredForm<events::preparation::EventBalance> = core::Record(
    {.Container = 1, .Class = 10},
    core::Stored(2, &events::preparation::EventBalance::LevelsMode),
    core::Stored(3, &events::preparation::EventBalance::FinishEventMode));
template <>
inline constexpr auto core::StoredForm<events::preparation::LevelBalance> = core::Record({.Class = 12},
    core::Stored(1, &events::preparation::LevelBalance::LevelId),
    core::Stored(2, &events::preparation::LevelBalance::Difficulty),
    core::StoredArray(3, &events::preparation::LevelBalance::HideItemIds),
    core::StoredArray(4, &events::preparation::LevelBalance::ShowItemIds),
    core::StoredArray(5, &events::preparation::LevelBalance::FinalHideItemIds));
template <>
inline constexpr auto core::StoredForm<events::preparation::StepBalance> = core::Record({.Class = 13},
    core::StoredArray(1, &events::preparation::StepBalance::HideItemIds),
    core::StoredArray(2, &events::preparation::StepBalance::ShowItemIds),
    core::StoredArray(3, &events::preparation::StepBalance::FinalHideItemIds),
    core::Stored(4, &events::preparation::StepBalance::Points));
template <>
inline constexpr auto core::StoredForm<events::preparation::SegmentBalance> = core::Record(
    {.Container = 1, .Class = 11},
    core::StoredArray(1, &events::preparation::SegmentBalance::StartItemIds),
    core::StoredArray(2, &events::preparation::SegmentBalance::Levels),
    core::StoredArray(3, &events::preparation::SegmentBalance::Steps));
