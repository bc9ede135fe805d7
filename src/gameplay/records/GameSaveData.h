#pragma once

#include "gameplay/records/LevelData.h"

#include <optional>

namespace gameplay {

/// The save of a level in play. Each count has the width in which it is stored, and begins at 0 again after
/// its largest value.
struct GameSaveData {
    std::string LevelId;
    std::uint32_t Moves = 0;         // arrows released
    std::optional<LevelData> Model;  // the level, with the present states of its arrows
    std::uint8_t LivesRemaining = 0;
    std::uint8_t SecondChancesSeen = 0;
    std::uint16_t HintsUsed = 0;
    std::uint8_t LivesLost = 0;
    std::uint16_t ZoomCount = 0;     // zoom gestures
    std::uint16_t GridSwitches = 0;  // times that the guide lines were switched on
};

struct GameTimeData {
    std::uint32_t Seconds = 0;  // seconds played on the saved level
};

}  // namespace gameplay

template <>
inline constexpr auto core::StoredForm<gameplay::GameSaveData> = core::Record({.Container = 4, .Class = 4},
    core::Stored(1, &gameplay::GameSaveData::LevelId),
    core::Stored(2, &gameplay::GameSaveData::Moves),
    core::Stored(3, &gameplay::GameSaveData::Model),
    core::Stored(4, &gameplay::GameSaveData::LivesRemaining),
    core::Stored(5, &gameplay::GameSaveData::SecondChancesSeen),
    core::Stored(6, &gameplay::GameSaveData::HintsUsed),
    core::Stored(7, &gameplay::GameSaveData::LivesLost),
    core::Stored(8, &gameplay::GameSaveData::ZoomCount),
    core::Stored(9, &gameplay::GameSaveData::GridSwitches));

template <>
inline constexpr auto core::StoredForm<gameplay::GameTimeData> = core::Record(
    {.Container = 5, .Class = 5}, core::Stored(1, &gameplay::GameTimeData::Seconds));
