#include "tools/levels/LevelChecks.h"

#include "engine/base/Singletons.h"
#include "engine/data/Files.h"
#include "gameplay/board/ReleaseRules.h"
#include "gameplay/levels/LevelText.h"
#include "tests/TempFolder.h"
#include "tests/gameplay/MakeLevel.h"
#include "tools/levels/Grain.h"
#include "tools/levels/LevelFolder.h"
#include "tools/levels/Weaver.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

namespace tools {
namespace {

std::vector<std::string> FaultsOf(
    std::vector<gameplay::LevelData> levels, const std::vector<Recipe>& plan = {}) {
    std::vector<std::string> texts;
    for (const LevelFault& fault : CheckLevels(levels, plan)) {
        if (fault.Level > 0) texts.push_back(std::to_string(fault.Level) + ": " + fault.Text);
    }
    return texts;
}

gameplay::LevelData Numbered(int id, const char* drawing) {
    gameplay::LevelData level = gameplay::ReadLevelText(drawing).Value();
    level.Id = id;
    return level;
}

const char* const First = "Basic\n"
                          "◀───╴\n"
                          "◀───╴\n"
                          "◀───╴\n";

TEST(LevelChecks, NameWhatAPlayerWouldMind) {
    const char* const turned = "Basic\n"
                               "▲ ▲ ▲\n"
                               "│ │ │\n"
                               "╵ ╵ ╵\n";
    const char* const pointless =  // its middle is bare, one arrow waits and another is a stub
        "Basic\n"
        "◀───╴ ╷\n"
        "╷     │\n"
        "▼ ╶─▶ ▼\n";
    EXPECT_EQ(FaultsOf({Numbered(1, First)}), std::vector<std::string>{});
    EXPECT_EQ(FaultsOf({Numbered(1, First), Numbered(2, turned)}),
        std::vector<std::string>{"2: the same as level 1"});
    EXPECT_EQ(FaultsOf({Numbered(2, First)}), std::vector<std::string>{"2: a number before it is missing"});
    const std::vector<std::string> expected{
        "1: the arrow at column 1, row 2 has only two dots",
        "1: the arrow at column 2, row 3 has only two dots",
        "1: 2 dots differ from the planned shape",
        "1: not every arrow is free",
        "1: no arrow in the middle, where the hand of the first lesson points",
    };
    EXPECT_EQ(FaultsOf({Numbered(1, pointless)}), expected);
}

TEST(LevelChecks, NameWhatSpoilsAHiddenPicture) {
    const auto shapes = ReadShapes("wall\n##o##\n##o##\n").Value();
    const auto plan = ReadPlan("7 20 wall plain free 1 mistakes 1\n", shapes).Value();
    const auto level = Numbered(7,
        "Basic\n"
        "╶─▶ ▲ ╶─▶\n"
        "◀─╴ ╵ ╶─▶\n");
    std::vector<std::string> texts;
    for (const LevelFault& fault : CheckEach(std::vector{level}, plan)) texts.push_back(fault.Text);
    std::erase_if(texts, [](const std::string& text) { return text.find("picture") == text.npos; });
    const std::vector<std::string> expected{
        "1 arrows can only leave after its picture", "its picture leaves 4 arrows too early"};
    EXPECT_EQ(texts, expected);
}

TEST(LevelChecks, NameTheDevicesThatCutABoardOff) {
    const auto cutOff = [](int width, int height) {
        std::vector<std::string> texts;
        for (std::string& text : CheckLevel(gameplay::MakeLevel(width, height, {{1, 1, 3, 1}}))) {
            if (text.find("cut off") != text.npos) texts.push_back(std::move(text));
        }
        return texts;
    };
    EXPECT_EQ(cutOff(15, 17), std::vector<std::string>{});
    EXPECT_EQ(cutOff(14, 18), std::vector<std::string>{"begins cut off on a narrow phone"});
}

TEST(LevelChecks, RefuseAHugeLevelAtOnce) {
    std::vector<std::vector<std::int32_t>> arrows;
    for (int row = 1; row <= 200; ++row) {
        for (int column = 1; column < 60; column += 3) arrows.push_back({column, row, column + 2, row});
    }
    const auto huge = gameplay::MakeLevel(60, 200, std::move(arrows));  // to measure it would take minutes
    for (const LevelFault& fault : CheckEach(std::vector{huge}, {}))
        EXPECT_EQ(fault.Text.find("begins cut off"), 0u) << fault.Text;
}

TEST(LevelChecks, KeepRoomForTheLessonOnPinching) {
    const auto faults = [](int rows) {
        auto level = gameplay::MakeLevel(16, rows, {{1, 1, 1, rows}, {2, 1, 2, rows}, {3, 1, 3, rows}});
        level.Id = 6;
        const auto all = FaultsOf({level});
        return std::ranges::count(all, "6: has 14 rows: above the lesson on pinching there is room for 13");
    };
    EXPECT_EQ(faults(14), 1);
    EXPECT_EQ(faults(13), 0);
}

TEST(LevelFolder, KeepsDaysByMonth) {
    engine::Singletons singletons;  // for the files
    TempFolder temp;
    const LevelFolder year{temp.Path(), true};
    ASSERT_TRUE(year.Write(Numbered(2014, First)));
    ASSERT_TRUE(year.Write(Numbered(12507, First)));
    EXPECT_TRUE(std::filesystem::exists(year.Path / "02/014.txt"));
    const auto levels = year.Read().Value();
    ASSERT_EQ(levels.size(), 2u);
    EXPECT_EQ(levels[0].Id, 2014);
    EXPECT_EQ(levels[1].Id, 12507);
}

// People who draw by hand see no numbers of arrows, and mend all files in one go.
TEST(LevelFolder, TellsWhereAHandWentWrong) {
    engine::Singletons singletons;  // for the files
    const TempFolder temp;
    const LevelFolder folder{temp.Path()};
    const auto write = [&](const char* name, const std::string& text) {
        ASSERT_TRUE(engine::Files().Write(folder.Path / name, text));
    };
    const auto told = [&] {
        std::string all;
        const auto levels = folder.Read();
        if (!levels) {
            all = levels.Fault();
        } else {
            for (const auto& [level, text] : CheckEach(*levels, {})) all += folder.Tell(level, text) + "\n";
        }
        for (const std::string place = folder.Path.string() + "/"; all.find(place) != all.npos;)
            all.erase(all.find(place), place.size());
        return all;
    };
    const struct {
        const char* Name;
        const char* Drawing;
        const char* Told;
    } cases[] = {
        {"nothing", "╶───▶\n╶───▶\n╶───▶\n", ""},
        {"a stub",
            "╶───▶\n╶───▶\n╶─▶\n╶───▶\n",
            "001.txt:4: the arrow at column 1, row 3 has only two dots\n"},
        {"a head that looks at its own line",
            "╶───▶\n╷ ◀─┐\n└───┘\n",
            "001.txt:3: the arrow at column 1, row 2 looks at its own line\n"},
        {"two that bar each other, and one behind them",
            "╶───▶ ◀───╴\n  ▲        \n  │        \n  ╵        \n",
            "001.txt:2: these arrows bar one another: column 6, row 1; column 1, row 1\n"},
    };
    for (const auto& [name, drawing, expected] : cases) {
        SCOPED_TRACE(name);
        write("001.txt", std::string("Basic\n") + drawing);
        EXPECT_EQ(told(), expected);
    }
    write("001.txt", "Basic\n◀───▶\n");
    write("2.txt", "Basic\n╶───▶\n");
    write("003.txt", "Basic\n╶───▶\n╶───\n");
    EXPECT_EQ(told(),
        "001.txt:2: the ◀ at column 1, row 1 is no part of an arrow, which has one tail and one head\n"
        "003.txt:3: a line breaks off at column 3, row 2\n"
        "2.txt: levels are named by their numbers, as 007.txt is");
}

TEST(Weaver, MakesWhatTheRecipeAsksFor) {
    Shape house = ReadShapes("house mirrored\n..##\n.###\n####\n####\n##..\n##..\n").Value()[0].Picture;
    Shape panes = Shape::Full(11, 9);  // two, with a column between them
    for (int y = 0; y < panes.Height; ++y) panes.Dots[y * panes.Width + panes.Width / 2] = false;
    const Recipe recipes[] = {
        {.Level = 6, .Difficulty = 32, .Dots = Shape::Full(8, 10)},
        {.Level = 7,
            .Difficulty = 30,
            .Dots = Shape::Full(8, 9),
            .Look = Style::Curly,
            .Repeat = Symmetry::Turned},
        {.Level = 8, .Difficulty = 26, .Dots = house, .Look = Style::Picture, .Repeat = Symmetry::Mirrored},
        {.Level = 9, .Difficulty = 30, .Dots = panes, .Look = Style::Ripples, .Repeat = Symmetry::Mirrored},
    };
    for (const Recipe& recipe : recipes) {
        SCOPED_TRACE(recipe.Level);
        auto level = MakeLevel(recipe);
        ASSERT_TRUE(level);
        level->Id = recipe.Level;
        EXPECT_EQ(gameplay::ReadLevelText(ToText(*level)).Value().Arrows, level->Arrows);
        auto faults = FaultsOf({*level}, {recipe});
        std::erase(faults, std::to_string(recipe.Level) + ": a number before it is missing");
        EXPECT_EQ(faults, std::vector<std::string>{});
    }
}

// What a player sees first is the figure, so few steps may leave it.
TEST(Weaver, KeepsToTheGrain) {
    for (const auto& [style, name] : engine::NamesOf<Style>()) {
        if (style < Style::Ripples) continue;
        SCOPED_TRACE(name);
        const Recipe recipe{.Level = 7, .Difficulty = 34, .Dots = Shape::Full(10, 10), .Look = style};
        const auto level = MakeLevel(recipe);
        ASSERT_TRUE(level);
        const Grain grain(recipe);
        const PlaceGrid grid{10, 10};
        const gameplay::ReleaseRules rules(*level);
        int steps = 0, across = 0;
        for (int i = 0; i < rules.ArrowCount(); ++i) {
            const auto dots = rules.Dots(i);
            for (std::size_t k = 1; k < dots.size(); ++k, ++steps) {
                across +=
                    grain.IsAcross(grid.At(dots[k - 1].X, dots[k - 1].Y), grid.At(dots[k].X, dots[k].Y));
            }
        }
        EXPECT_LT(across, steps / 3);
    }
}

TEST(Plan, NamesTheLineOfAFault) {
    const auto shapes = ReadShapes("// two dots\nduck\n##.\n").Value();
    EXPECT_TRUE(ReadPlan("# comment\n7 30 duck picture free 1\n", shapes));
    const struct {
        const char* Text;
        const char* Fault;
    } cases[] = {
        {"\n7 30 8x9\n", "line 2: expected level, difficulty, field, style, symmetry, seed: 7 30 8x9"},
        {"7 30 8x9 plain wild 1", "line 1: the symmetries are free, turned, mirrored: 7 30 8x9 plain wild 1"},
        {"7 30 goose plain free 1", "line 1: no such field: 7 30 goose plain free 1"},
        {"7 30 8x99999 plain free 1", "line 1: no such field: 7 30 8x99999 plain free 1"},
        {"7 30 duck plain mirrored 1", "line 1: the field's halves aren't alike: 7 30 duck plain mirrored 1"},
    };
    for (const auto& [text, fault] : cases) EXPECT_EQ(ReadPlan(text, shapes).Fault(), fault);
    EXPECT_EQ(ReadShapes("duck\n##.\n##\n").Fault(), "line 3: not a row of 'duck'");
    EXPECT_EQ(ReadShapes("duck\n##.\n\nduck\n##\n").Fault(), "line 4: a second 'duck'");
}

}  // namespace
}  // namespace tools
