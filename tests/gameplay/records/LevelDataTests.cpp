#include "core/serializer/Records.h"
#include "tests/gameplay/MakeLevel.h"

#include <gtest/gtest.h>

namespace gameplay {
namespace {

// Level packs and saves of all versions of the game hold these bytes.
TEST(LevelData, KeepsItsStoredForm) {
    LevelData level = MakeLevel(5, 2, {{1, 1, 5, 1}});
    level.Difficulty = LevelDifficulty::Hard;
    level.Arrows[0].State = ArrowState::Mistake;
    level.Id = 17;
    level.Name = "4";
    const auto bytes = core::WriteRecord(level);
    ASSERT_TRUE(bytes);
    const std::string expected{
        "\x01\x06\0\x01\0\x13\0\0\0\x12\0\x25\0\0\0\x21\0\0\0"                      // head
        "\x06\x04\x01\xCC\x02\xCC\x03\xD2\x07\x04\xC9\x07\x02\x01\xCC\x02\xD1\xCC"  // what fields there are
        "\x06\x05\0\0\0\x02\0\0\0\x01\0"
        "\x01\0\0\0\x04\0\x01\0\0\0\x01\0\0\0\x05\0\0\0\x01\0\0\0"
        "\x03",
        19 + 18 + 11 + 22 + 1};
    EXPECT_EQ(*bytes, expected);

    const auto read = core::ReadRecord<LevelData>(*bytes);
    ASSERT_TRUE(read);
    level.Id = 0;  // number and name come from the loader
    level.Name.clear();
    EXPECT_EQ(*read, level);
}

}  // namespace
}  // namespace gameplay
