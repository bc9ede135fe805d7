#include "gameplay/levels/JsonToSerializedBinaryConverter.h"

#include "core/serializer/Records.h"
#include "engine/base/Format.h"
#include "engine/data/Json.h"

#include <algorithm>
#include <limits>

namespace gameplay {

namespace {

/// A number that a record can't hold becomes the nearest possible one. No field is that large.
std::int32_t Number(const engine::Json& json) {
    using Limits = std::numeric_limits<std::int32_t>;
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(json.Whole(), Limits::min(), Limits::max()));
}

}  // namespace

engine::Result<LevelData> JsonToSerializedBinaryConverter::ConvertToLevelData(std::string_view json) {
    const auto grid = engine::Json::Parse(json);
    if (!grid) return engine::Fail(grid.Fault());
    const engine::Json& arrows = (*grid)["arrows"];
    if (!arrows.IsList()) return engine::Fail("result is null: the grid has no arrows");

    LevelData level;
    level.FieldWidth = Number((*grid)["width"]);
    level.FieldHeight = Number((*grid)["height"]);
    const std::string difficulty = (*grid)["difficulty"].Text();
    const auto known = engine::FromName<LevelDifficulty>(difficulty);
    if (!known) return engine::Fail(engine::Format("no difficulty is called '{0}'", difficulty));
    level.Difficulty = *known;

    for (const engine::Json& node : arrows.Items()) {
        const engine::Json& points = node["nodalPoints"];
        if (!points.IsList()) {
            return engine::Fail(engine::Format("arrow {0} has no nodalPoints", level.Arrows.size()));
        }
        ArrowData& arrow = level.Arrows.emplace_back();
        for (const engine::Json& point : points.Items()) {
            arrow.Positions.push_back(Number(point["column"]));
            arrow.Positions.push_back(Number(point["row"]));
        }
    }
    return level;
}

engine::Result<std::string> JsonToSerializedBinaryConverter::ConvertToBinary(std::string_view json) {
    const auto level = ConvertToLevelData(json);
    if (!level) return engine::Fail(level.Fault());
    return core::WriteRecord(*level);
}

}  // namespace gameplay
