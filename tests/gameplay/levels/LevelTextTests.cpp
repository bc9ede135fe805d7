#include "gameplay/levels/LevelText.h"

#include "gameplay/MakeLevel.h"

#include <gtest/gtest.h>

namespace gameplay {
namespace {

TEST(LevelText, IsTheLevelsPicture) {
    gameplay::LevelData level = gameplay::MakeLevel(4, 3, {{4, 2, 4, 1, 1, 1}, {1, 2, 1, 3, 3, 3, 3, 2}});
    level.Difficulty = gameplay::LevelDifficulty::Hard;
    const std::string text = "Hard\n"
                             "◀─────┐\n"
                             "╷   ▲ ╵\n"
                             "└───┘\n";
    EXPECT_EQ(ToText(level), text);
    // Arrows are numbered by their tails.
    std::swap(level.Arrows[0], level.Arrows[1]);
    EXPECT_EQ(ReadLevelText(text).Value(), level);
    EXPECT_EQ(ReadLevelText("Hard\n◀─────┐  \n╷   ▲ ╵\n└───┘ ").Value(), level) << "as an editor leaves it";
}

TEST(LevelText, RefusesWhatIsNoLevel) {
    const struct {
        const char* Text;
        const char* Fault;
    } cases[] = {
        {"", "the first line isn't a difficulty"},
        {"Tricky\n╶─▶\n", "the first line isn't a difficulty"},
        {"Easy\n╶─>\n", "row 1: drawings have only ╵╶╷╴│─└┌┐┘▲▼◀▶"},
        {"Easy\n╶─▶\n╶─│\n", "a line breaks off at column 2, row 2"},
        {"Easy\n╶──\n", "a line breaks off at column 3, row 1"},
        {"Easy\n╶─╴\n", "a line has a second tail at column 2, row 1"},
        {"Easy\n╶ ▶\n", "row 1 differs from its arrows: ╶─▶"},    // a gap between the dots
        {"Easy\n╶─▶ ▲\n", "row 1 differs from its arrows: ╶─▶"},  // a head of nobody
        {"Easy\n┌─┐\n└─┘\n╶─▶\n", "row 1 differs from its arrows: "},
    };
    for (const auto& [text, fault] : cases) {
        const auto level = ReadLevelText(text);
        ASSERT_FALSE(level) << text;
        EXPECT_EQ(level.Fault(), fault) << text;
    }
}

}  // namespace
}  // namespace gameplay
