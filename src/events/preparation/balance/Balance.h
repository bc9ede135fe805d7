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

/// What counts in an event: its own levels, any level of the game, or each arrow that has left the board.
/// Reports use these names.
enum class LevelsMode : std::uint8_t { Default = 0, AnyLevel = 1, ScorePoints = 2 };
constexpr auto Names(LevelsMode) {
    return std::array{
        engine::Named{LevelsMode::Default, "unique_levels"},
        engine::Named{LevelsMode::AnyLevel, "cross_levels"},
        engine::Named{LevelsMode::ScorePoints, "cross_levels_score"},
    };
}
/// When a won event ends: after its popup, or when its time is over.
enum class FinishEventMode : std::uint8_t { Default = 0, ByTime = 1 };
engine::InCamelCase Names(FinishEventMode);

struct EventBalance {
    core::StoredEnum<preparation::LevelsMode> LevelsMode = preparation::LevelsMode::Default;
    core::StoredEnum<preparation::FinishEventMode> FinishEventMode = preparation::FinishEventMode::Default;

    std::string Faults() const;
};

/// What changes on the field when a level is won. Ids are those of things and lights.
struct LevelBalance {
    std::string LevelId;
    std::uint32_t Difficulty = 0;
    std::vector<std::uint32_t> HideItemIds, ShowItemIds, FinalHideItemIds;
};
/// What changes on the field when a step has its points, in events that count points.
struct StepBalance {
    std::vector<std::uint32_t> HideItemIds, ShowItemIds, FinalHideItemIds;
    std::uint32_t Points = 0;
};

struct SegmentBalance {
    std::vector<std::uint32_t> StartItemIds;
    std::vector<LevelBalance> Levels;
    std::vector<StepBalance> Steps;

    /// Why this balance can't be used with these modes; empty: it can.
    std::string Faults(std::span<const LevelsMode> modes) const;
    /// The ids of things and lights that this balance names, but the field doesn't have; empty: it has all.
    std::string FaultsWith(const FieldLook& field) const;

    /// Things on the field at the beginning. They include things that a step hides although no earlier step
    /// has shown them.
    std::vector<std::uint32_t> StartItems(LevelsMode mode) const;
    /// The steps on the field, at least one if there are no faults. A level that changes nothing belongs to
    /// the next step.
    std::vector<FieldStep> FieldSteps(LevelsMode mode) const;
    /// The index of the level with this id, or -1.
    std::int32_t IndexOf(const std::string& levelId) const;
};

/// A balance in an event's package, for one variant of the game and one segment of players.
struct Balance {
    std::uint32_t Index = 0;  // the index of this balance in its package
    EventBalance Event;
    SegmentBalance Segment;

    struct Wanted {
        std::uint32_t Variant = 0, Segment = 0;
        /// The mode in which a running event began, by the balance's index. The balance must have levels for
        /// this mode, too.
        std::function<std::optional<LevelsMode>(std::uint32_t index)> StoredMode;
    };
    /// Called for each fault in the package's balances. `message` continues a text that names the event.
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
