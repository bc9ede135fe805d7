#include "gameplay/levels/JsonToSerializedBinaryConverter.h"

#include "core/serializer/Records.h"
#include "tests/gameplay/MakeLevel.h"

#include <gtest/gtest.h>

namespace gameplay {
namespace {

using Converter = JsonToSerializedBinaryConverter;

TEST(JsonToSerializedBinaryConverter, ReadsAGrid) {
    const char* json = R"({"difficulty": "Hard", "width": 4, "height": 3, "arrows": [
        {"State": 2, "nodalPoints": [{"column": 1, "row": 1}, {"row": 3, "column": 1}, {"column": 4, "row": 3}]},
        {"nodalPoints": [{"column": 99999999999, "row": -2}]}]})";
    LevelData expected = MakeLevel(4, 3, {{1, 1, 1, 3, 4, 3}, {2147483647, -2}});
    expected.Difficulty = LevelDifficulty::Hard;
    EXPECT_EQ(Converter::ConvertToLevelData(json).Value(), expected);
    EXPECT_EQ(Converter::ConvertToBinary(json).Value(), core::WriteRecord(expected).Value());
}

TEST(JsonToSerializedBinaryConverter, RefusesWhatIsNoGrid) {
    const struct {
        const char* Json;
        const char* Fault;
    } cases[] = {
        {R"({"width": 4, "height": 3, "difficulty": "Easy"})", "result is null: the grid has no arrows"},
        {"[]", "result is null: the grid has no arrows"},
        {R"({"difficulty": "hard", "arrows": []})", "no difficulty is called 'hard'"},
        {R"({"difficulty": "Hard", "arrows": [{"nodalPoints": []}, {}]})", "arrow 1 has no nodalPoints"},
        {R"({"difficulty": "Hard", "arrows": [null]})", "arrow 0 has no nodalPoints"},
    };
    for (const auto& [json, fault] : cases) {
        const auto level = Converter::ConvertToLevelData(json);
        ASSERT_FALSE(level) << json;
        EXPECT_EQ(level.Fault(), fault) << json;
        EXPECT_FALSE(Converter::ConvertToBinary(json));
    }
    EXPECT_FALSE(Converter::ConvertToLevelData(R"({"width": 4,)"));
}

}  // namespace
}  // namespace gameplay
