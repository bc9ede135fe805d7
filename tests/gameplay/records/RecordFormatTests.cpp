#include "core/serializer/Records.h"
#include "gameplay/records/GameSaveData.h"
#include "gameplay/records/ProfileRecords.h"
#include "tests/core/serializer/Hex.h"

#include <gtest/gtest.h>

namespace gameplay {
namespace {

template <class T>
std::string Description() {
    const auto& head = core::ContainerHead<T>;
    return ToHex(std::string(head.begin() + 19, head.end() - 1));
}

TEST(GameRecords, KeepTheFormThatPlayersHaveOnTheirPhones) {
    EXPECT_EQ(Description<UserProfileData>(), "01 07 00 C8 01 C8 02 C8 03 C8 04 C8 05 C8 06 C9");
    EXPECT_EQ(Description<GameProfileData>(), "02 06 00 D3 CC CD 01 D3 CC CD 02 C8 03 CD 05 CD 06 D0");
    EXPECT_EQ(Description<SystemProfileData>(), "03 02 00 D0 01 D0");
    EXPECT_EQ(Description<GameSaveData>(),
        "04 09 01 D0 02 CD 03 06 04 C9 05 C9 06 CB 07 C9 08 CB 09 CB "
        "06 04 01 CC 02 CC 03 D2 07 04 C9 07 02 01 CC 02 D1 CC");
    EXPECT_EQ(Description<DevProfileData>(), "08 04 01 D3 D0 CC 02 D3 D0 D5 03 D3 D0 D0 04 D3 D0 C8");
    EXPECT_EQ(*core::WriteRecord(GameTimeData{90}),
        FromHex("01 05 00 01 00 13 00 00 00 04 00 17 00 00 00 04 00 00 00 05 01 01 CD 05 5A 00 00 00"));
}

TEST(GameRecords, ASaveComesBackWithItsLevel) {
    GameSaveData save;
    EXPECT_FALSE(core::WriteRecord(save)) << "without a level there is nothing to go on with";
    save.LevelId = "17";
    save.Moves = 3;
    save.Model = LevelData{.FieldWidth = 4,
        .FieldHeight = 5,
        .Arrows = {{ArrowState::Mistake, {1, 1, 1, 3}}, {ArrowState::Solved, {2, 1, 3, 1}}},
        .Difficulty = LevelDifficulty::Hard};
    save.LivesRemaining = 2;
    save.GridSwitches = 60'000;
    const auto read = core::ReadRecord<GameSaveData>(*core::WriteRecord(save));
    ASSERT_TRUE(read);
    EXPECT_EQ(read->Model, save.Model);
    EXPECT_EQ(read->LevelId, "17");
    EXPECT_EQ(read->Moves, 3u);
    EXPECT_EQ(read->GridSwitches, 60'000);
    EXPECT_FALSE(core::ReadRecord<UserProfileData>(*core::WriteRecord(save)));
}

}  // namespace
}  // namespace gameplay
