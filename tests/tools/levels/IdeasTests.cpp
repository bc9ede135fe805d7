#include "gameplay/board/ReleaseRules.h"
#include "gameplay/levels/LevelText.h"
#include "tools/levels/Onlookers.h"
#include "tools/levels/Weaver.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace tools {
namespace {

constexpr const char* Fields = "hidden\n"
                               "##########\n"
                               "##########\n"
                               "##########\n"
                               "###oooo###\n"
                               "###oooo###\n"
                               "###oooo###\n"
                               "###oooo###\n"
                               "##########\n"
                               "##########\n"
                               "##########\n"
                               "\n"
                               "jar\n"
                               "############\n"
                               "####o##o####\n"
                               "##ooo##ooo##\n"
                               "##o######o##\n"
                               "##o######o##\n"
                               "##o######o##\n"
                               "##o######o##\n"
                               "##o######o##\n"
                               "##o######o##\n"
                               "##oooooooo##\n"
                               "############\n";

Recipe RecipeOf(const char* row) {
    const auto shapes = ReadShapes(Fields);
    const auto plan = ReadPlan(row, *shapes);
    EXPECT_TRUE(plan) << plan.Fault();
    return plan->at(0);
}

TEST(LevelIdeas, AHiddenPictureStaysUntilTheRestHasGone) {
    const Recipe recipe = RecipeOf("1 38 hidden picture free 1 arrows 16 search 1.3");
    const auto level = MakeLevel(recipe);
    ASSERT_TRUE(level);
    gameplay::ReleaseRules rules(*level);
    const auto isHidden = [&](int arrow) {
        const auto dots = rules.Dots(arrow);
        const auto count =
            std::ranges::count_if(dots, [&](auto dot) { return recipe.Dots.IsCore(dot.X, dot.Y); });
        EXPECT_TRUE(count == 0 || count == std::ssize(dots)) << "no arrow crosses its outline";
        return count > 0;
    };
    int others = 0;
    for (int i = 0; i < rules.ArrowCount(); ++i) others += !isHidden(i);
    ASSERT_LT(others, rules.ArrowCount());
    for (auto free = rules.Releasable(); !std::ranges::any_of(free, isHidden); free = rules.Releasable()) {
        rules.Remove(free[0]);
        --others;
    }
    EXPECT_LE(others, 3);
}

TEST(LevelIdeas, NothingIsShutInByAHiddenPicture) {
    const Recipe recipe = RecipeOf("1 45 jar picture free 2 arrows 24 search 2 lures 0.35");
    const auto level = MakeLevel(recipe);
    ASSERT_TRUE(level);
    gameplay::ReleaseRules rules(*level);
    const auto isOther = [&](int arrow) {
        const auto head = rules.Dots(arrow).back();
        return !recipe.Dots.IsCore(head.X, head.Y);
    };
    int others = 0;
    for (int i = 0; i < rules.ArrowCount(); ++i) others += isOther(i);
    while (true) {
        const auto free = rules.Releasable();
        const auto next = std::ranges::find_if(free, isOther);
        if (next == free.end()) break;
        rules.Remove(*next);
        --others;
    }
    EXPECT_EQ(others, 0) << "the picture is seen alone";
}

TEST(LevelIdeas, HeadsLookWithTheWind) {
    const auto level = MakeLevel(RecipeOf("1 38 9x10 stripes free 1 heads down arrows 14 search 1.3"));
    ASSERT_TRUE(level);
    const gameplay::ReleaseRules rules(*level);
    int down = 0;
    for (int i = 0; i < rules.ArrowCount(); ++i) down += rules.HeadDirection(i).Y == 1;
    EXPECT_GE(down, rules.ArrowCount() * 3 / 4);
}

TEST(Onlookers, MisreadLongWays) {
    const auto look = [](const char* drawn) {
        const auto level = gameplay::ReadLevelText(drawn);
        EXPECT_TRUE(level) << level.Fault();
        return WatchPeoplePlay(*level);
    };
    const Outlook near = look("Basic\n"
                              "╶───▶ ▲\n"
                              "╶───▶ │\n"
                              "╶───▶ ╵\n");
    const Outlook far = look("Basic\n"
                             "╶───▶                         ▲\n"
                             "╶───▶                         │\n"
                             "╶───▶                         ╵\n");
    EXPECT_EQ(near.Mistakes, 0);
    EXPECT_EQ(near.Lures, 0);
    EXPECT_GT(far.Mistakes, 0.1);
    EXPECT_EQ(far.Lures, 3);
}

}  // namespace
}  // namespace tools
