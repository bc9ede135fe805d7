#include "gameplay/levels/LevelText.h"

#include "engine/data/Paths.h"
#include "tests/gameplay/MakeLevel.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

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
    EXPECT_EQ(ReadLevelText("\xEF\xBB\xBFHard\r\n◀─────┐  \r\n╷   ▲ ╵\r\n└───┘ \r\n\r\n").Value(), level)
        << "as editors leave it";
}

/// Who draws a level by hand begins with the drawing in the header.
TEST(LevelText, TheExampleForAuthorsIsALevel) {
    const std::filesystem::path project = std::filesystem::path(engine::PathBook().Shipped).parent_path();
    std::ifstream header(project / "src/gameplay/levels/LevelText.h");
    const std::string before = "///     ";
    std::string drawing;
    for (std::string line; std::getline(header, line);) {
        if (line.starts_with(before)) drawing += line.substr(before.size()) + "\n";
    }
    const auto level = ReadLevelText(drawing);
    ASSERT_TRUE(level) << level.Fault();
    EXPECT_EQ(level->Arrows.size(), 3u);
}

TEST(LevelText, RefusesWhatIsNoLevel) {
    const struct {
        const char* Text;
        const char* Fault;
    } cases[] = {
        {"", "the first line isn't a difficulty: Basic, Easy, Medium, Hard, Expert"},
        {"╶─▶\n", "the first line isn't a difficulty: Basic, Easy, Medium, Hard, Expert"},
        {"Easy\n╶─>\n", "column 2, row 1: drawings have only ╵╶╷╴│─└┌┐┘▲▼◀▶"},
        {"Easy\n╶─▶\n╶─│\n", "a line breaks off at column 2, row 2"},
        {"Easy\n╶──\n", "a line breaks off at column 3, row 1"},
        {"Easy\n╶─╴\n", "a line has a second tail at column 2, row 1"},
        {"Easy\n╶ ▶\n", "a line has a gap behind column 1, row 1"},
        {"Easy\n╶─▶ ▲\n", "the ▲ at column 3, row 1 is no part of an arrow, which has one tail and one head"},
        {"Easy\n◀───▶\n", "the ◀ at column 1, row 1 is no part of an arrow, which has one tail and one head"},
        {"Easy\n╶─▶\n┌─┐\n└─┘\n",
            "the ┌ at column 1, row 2 is no part of an arrow, which has one tail and one head"},
        {"Easy\n ╶─▶\n", "the ╶ behind column 1, row 1 joins nothing: every second sign is a dot"},
    };
    for (const auto& [text, fault] : cases) {
        const auto level = ReadLevelText(text);
        ASSERT_FALSE(level) << text;
        EXPECT_EQ(level.Fault(), fault) << text;
    }
}

}  // namespace
}  // namespace gameplay
