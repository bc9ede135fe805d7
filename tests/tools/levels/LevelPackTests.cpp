#include "tools/levels/LevelPack.h"

#include "core/data/Crc32Algorithm.h"
#include "engine/base/Singletons.h"
#include "gameplay/levels/LevelText.h"
#include "tools/levels/LevelChecks.h"

#include <gtest/gtest.h>

namespace tools {
namespace {

std::vector<gameplay::LevelData> TwoLevels() {
    std::vector<gameplay::LevelData> levels(
        2, gameplay::ReadLevelText("Basic\n◀───╴\n◀───╴\n◀───╴\n").Value());
    levels[0].Id = 17;
    levels[1].Id = 4;
    return levels;
}

TEST(LevelPack, IsCheckedLevelByLevel) {
    engine::Singletons singletons;  // packages log their faults
    auto levels = TwoLevels();
    std::string pack = WriteLevelPack(levels, 10203).Value();
    EXPECT_EQ(pack.substr(0, 4), std::string("\xDB\x27\0\0", 4));
    EXPECT_EQ(CheckLevelPack(pack), std::vector<std::string>{});

    levels[0].Arrows[1].Positions = {1, 1, 3, 1};
    const std::string faulty = WriteLevelPack(levels, 1).Value();
    const std::vector<std::string> overlap{
        "level 17: Arrows [0,1] intersect at 3 cell(s): (1,1), (2,1), (3,1)"};
    EXPECT_EQ(CheckLevelPack(faulty), overlap);

    pack.back() ^= 1;
    EXPECT_EQ(CheckLevelPack(pack), std::vector<std::string>{"the checksum is wrong"});
    std::string empty = WriteLevelPack({}, 1).Value();
    empty.replace(empty.size() - 4, 4, 20, '\0');  // a package may have room behind its tables
    core::Crc32Algorithm::ComputeAndWriteToEnd(empty);
    EXPECT_EQ(CheckLevelPack(empty), std::vector<std::string>{"there are no levels in it"});
    EXPECT_EQ(CheckLevelPack("1234567"), std::vector<std::string>{"too short for a level pack"});
}

TEST(LevelPack, OrderHoldsTheVersionAndTheNumbers) {
    EXPECT_EQ(WriteLevelOrder(TwoLevels(), ReadVersion("1.2.3\n").Value()),
        std::string("\xDB\x27\0\0\x11\0\0\0\x04\0\0\0", 12));
    for (const char* text : {"", "1.2", "1.2.3.4", "1.2.100", "-1.0.0", "x"})
        EXPECT_FALSE(ReadVersion(text)) << text;
}

}  // namespace
}  // namespace tools
