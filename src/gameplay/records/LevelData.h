#pragma once

#include "core/serializer/StoredForm.h"
#include "engine/base/EnumNames.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

namespace gameplay {

enum class ArrowState : std::int32_t {
    Default = 0,  // on the field, never tapped while blocked
    Mistake = 1,  // on the field, tapped at least once while blocked
    Solved = 2,   // has left the field and blocks nothing
    Hint = 3,     // on the field and shown as a hint
};
engine::AsWritten Names(ArrowState);

enum class LevelDifficulty : std::uint8_t { Basic = 0, Easy = 1, Medium = 2, Hard = 3, Expert = 4 };
engine::AsWritten Names(LevelDifficulty);

/// A line of vertical and horizontal segments over the dots of a field. The first corner is the tail, the
/// last one is the head. The arrow points in the direction of its last segment.
struct ArrowData {
    core::StoredEnum<ArrowState> State = ArrowState::Default;
    std::vector<std::int32_t> Positions;  // corners as column, row, column, row ...

    bool operator==(const ArrowData&) const = default;
};

/// A field of dots and the arrows on it. Columns and rows count from 1, and row 1 is on top. Levels come from
/// files and servers, so any value may be wrong until `ReleaseRules` has placed the arrows.
struct LevelData {
    static constexpr std::int32_t MaxFieldSide = 500;  // a larger field is a fault in the data

    std::int32_t Id = 0;  // set by the loader, not stored
    std::string Name;     // the name for the player; set by the loader, not stored
    std::int32_t FieldWidth = 0;
    std::int32_t FieldHeight = 0;
    std::vector<ArrowData> Arrows;  // an arrow's index here is its number everywhere else
    core::StoredEnum<LevelDifficulty> Difficulty = LevelDifficulty::Basic;

    bool HasSoundSize() const {
        return FieldWidth >= 1 && FieldWidth <= MaxFieldSide && FieldHeight >= 1 &&
               FieldHeight <= MaxFieldSide;
    }
    int SolvedArrows() const {
        return static_cast<int>(std::ranges::count_if(
            Arrows, [](const ArrowData& arrow) { return arrow.State == ArrowState::Solved; }));
    }
    bool operator==(const LevelData&) const = default;
};

}  // namespace gameplay

template <>
inline constexpr auto core::StoredForm<gameplay::ArrowData> = core::Record({.Container = 7, .Class = 7},
    core::Stored(1, &gameplay::ArrowData::State),
    core::StoredArray(2, &gameplay::ArrowData::Positions));

template <>
inline constexpr auto core::StoredForm<gameplay::LevelData> = core::Record({.Container = 6, .Class = 6},
    core::Stored(1, &gameplay::LevelData::FieldWidth),
    core::Stored(2, &gameplay::LevelData::FieldHeight),
    core::Stored(3, &gameplay::LevelData::Arrows),
    core::Stored(4, &gameplay::LevelData::Difficulty));
