#pragma once

#include "engine/base/Result.h"
#include "gameplay/records/LevelData.h"

#include <string>
#include <string_view>

namespace gameplay {

/// Reads levels that come as JSON, as those of the daily challenge do:
///
///     {"width": 4, "height": 3, "difficulty": "Easy", "arrows": [
///         {"nodalPoints": [{"column": 1, "row": 1}, {"column": 1, "row": 3}, {"column": 4, "row": 3}]}]}
///
/// The corners aren't checked here: the board and the validator do that.
class JsonToSerializedBinaryConverter {
public:
    /// Reads a level. No arrow is solved in it. The caller sets its number and name.
    static engine::Result<LevelData> ConvertToLevelData(std::string_view json);
    /// The level in its stored form.
    static engine::Result<std::string> ConvertToBinary(std::string_view json);
};

}  // namespace gameplay
