#include "tools/records/RecordText.h"

#include "core/serializer/Records.h"
#include "engine/base/Singletons.h"
#include "gameplay/records/LevelData.h"
#include "shell/startup/AllTypes.h"
#include "tests/core/serializer/Hex.h"

#include <gtest/gtest.h>

namespace {

/// The names come from all modules.
struct RecordText : testing::Test {
    RecordText() { shell::RegisterAllTypes(); }
    engine::Singletons Singletons;
};

TEST_F(RecordText, KnownRecordsHaveTheirNames) {
    gameplay::LevelData level;
    level.FieldWidth = 4;
    level.FieldHeight = 3;
    level.Difficulty = gameplay::LevelDifficulty::Hard;
    level.Arrows = {{gameplay::ArrowState::Mistake, {1, 1, 3, 1}}};
    EXPECT_EQ(*tools::RecordText(*core::WriteRecord(level)), R"(LevelData, container 6, version 1, 71 bytes
  FieldWidth: 4
  FieldHeight: 3
  Arrows: [1]
    0:
      State: 1 (Mistake)
      Positions: [4] 1 1 3 1
  Difficulty: 3 (Hard)
)");
}

TEST_F(RecordText, UnknownFieldsAreShownByTheirDescription) {
    const auto text = tools::RecordText(FromHex(
        "01 0500 0100 13000000 1500 17000000 00000000 050409D3D0D2CC08D1C907D20201CD 020201D002D5 05"
        "0200 010061 0200 0100000002000000 0000 0000   0300 010203   0100 010022 0000803F   2C010000 FFFF"));
    ASSERT_TRUE(text) << text.Fault().Reason;
    EXPECT_EQ(*text, R"(class 5, container 5, version 1, 80 bytes
  field 9: dictionary of string to list of int [2]
    "a": [2] 1 2
    "": [0]
  field 8: array of byte [3] 1 2 3
  field 7: list of class 2 [1]
    0:
      field 1: string "\""
      field 2: float 1
  field 1: uint 300
2 more bytes follow, which nobody reads
)");
}

TEST_F(RecordText, DamagedRecordsAreRefusedWithThePlace) {
    const std::string whole = *core::WriteRecord(gameplay::LevelData{.Arrows = {{{}, {1, 1, 3, 1}}}});
    for (std::size_t length = 0; length < whole.size(); ++length) {
        const auto text = tools::RecordText(whole.substr(0, length));
        ASSERT_FALSE(text) << "cut to " << length;
        EXPECT_LE(text.Fault().Offset, length);
    }
}

}  // namespace
