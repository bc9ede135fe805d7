#include "events/preparation/balance/Balance.h"

#include "core/serializer/Records.h"
#include "events/core/packages/VariantsTable.h"
#include "tests/events/EventKindTest.h"

#include <array>

namespace events::preparation {

namespace {

SegmentBalance ThreeSteps() {
    SegmentBalance balance{.StartItemIds = {1}, .Levels = {}, .Steps = {}};
    balance.Levels = {
        {"a", 0, {}, {}, {}}, {"b", 0, {5}, {}, {}}, {"c", 0, {}, {7}, {}}, {"d", 0, {7}, {8}, {9}}};
    balance.Steps = {{{2}, {3}, {}, 3}, {{}, {4}, {}, 5}, {{3}, {}, {}, 2}};
    return balance;
}

}  // namespace

TEST(PreparationBalance, StepsCoverAllProgress) {
    const SegmentBalance balance = ThreeSteps();
    EXPECT_EQ(balance.FieldSteps(LevelsMode::Default),
        (std::vector<FieldStep>{{0, 1, {5}, {}, {}}, {2, 2, {}, {7}, {}}, {3, 3, {7}, {8}, {9}}}));
    EXPECT_EQ(balance.FieldSteps(LevelsMode::ScorePoints),
        (std::vector<FieldStep>{{0, 2, {2}, {3}, {}}, {3, 7, {}, {4}, {}}, {8, 9, {3}, {}, {}}}));
    // What a step hides and none before it has shown was there from the start.
    EXPECT_EQ(balance.StartItems(LevelsMode::Default), (std::vector<std::uint32_t>{1, 5, 9}));
    EXPECT_EQ(balance.StartItems(LevelsMode::ScorePoints), (std::vector<std::uint32_t>{1, 2}));
}

TEST(PreparationBalance, FaultsAreNamed) {
    const auto with = [](auto change) {
        SegmentBalance balance = ThreeSteps();
        change(balance);
        return balance;
    };
    const struct {
        SegmentBalance Balance;
        LevelsMode Mode;
        const char* Faults;
    } cases[] = {
        {ThreeSteps(), LevelsMode::Default, ""},
        {with([](auto& b) { b.Levels[3].LevelId = "b"; }), LevelsMode::Default, "levels_same_id_1_3"},
        {with([](auto& b) { b.Levels[0].LevelId = b.Levels[3].LevelId = "b"; }),
            LevelsMode::Default,
            "levels_same_id_0_1,levels_same_id_0_3,levels_same_id_1_3"},
        {with([](auto& b) { b.Levels[3].LevelId = "b"; }), LevelsMode::AnyLevel, ""},
        {with([](auto& b) { b.Levels[0].LevelId = ""; }), LevelsMode::Default, "levels_0_level_id_null"},
        {with([](auto& b) { b.Levels.pop_back(), b.Levels.pop_back(), b.Levels.pop_back(); }),
            LevelsMode::Default,
            "levels_0_last_level_no_items"},
        {with([](auto& b) { b.Steps[1].Points = 0; }), LevelsMode::ScorePoints, "steps_1_step_points_zero"},
        {with([](auto& b) { b.Steps[1].Points = 0xFFFFFFF0; }),
            LevelsMode::ScorePoints,
            "steps_points_sum_too_big"},
        {{}, LevelsMode::ScorePoints, "levels_and_steps_null,steps_null"},
    };
    for (const auto& [balance, mode, faults] : cases) {
        SCOPED_TRACE(faults);
        EXPECT_EQ(balance.Faults(std::array{mode}), faults);
    }
    // A package of 300 bytes can have so many levels, and would keep the game busy at each start.
    const SegmentBalance same{
        .StartItemIds = {}, .Levels = std::vector<LevelBalance>(5000, {"a", 0, {}, {1}, {}}), .Steps = {}};
    EXPECT_LT(same.Faults(std::array{LevelsMode::Default}).size(), 100'000u);

    const EventBalance ofLaterGame{static_cast<LevelsMode>(3), static_cast<FinishEventMode>(9)};
    EXPECT_EQ(ofLaterGame.Faults(), "wrong_levels_mode,wrong_finish_event_mode");
}

TEST(PreparationBalance, VariantAndSegmentChooseTheFiles) {
    LevelFiles files;
    const auto put = [&](const std::string& name, std::uint32_t start) {
        SegmentBalance segment = ThreeSteps();
        segment.StartItemIds = {start};
        files.Put(name, *core::WriteRecord(segment));
    };
    files.Put("balance", *core::WriteRecord(EventBalance()));
    files.Put("balance_2", *core::WriteRecord(EventBalance()));
    files.Put("variants_table", *VariantsTable::Write({{7, 2}, {8, 3}}));
    put("segment0", 100);
    put("segment3", 103);
    put("segment_2_0", 120);
    put("segment_2_3", 123);
    const struct {
        std::uint32_t Variant, Segment;
        const char* Told;
    } cases[] = {
        {0, 0, "100"},
        {0, 3, "103"},
        {0, 4, "segment4 100"},
        {7, 3, "123"},
        {7, 4, "segment_2_4 120"},
        {8, 0, "balance_3 none"},
        {9, 0, "balance_variant_table none"},
    };
    for (const auto& [variant, segment, expected] : cases) {
        std::string told;
        const auto balance = Balance::Read(files,
            {.Variant = variant, .Segment = segment, .StoredMode = {}},
            [&](const std::string& object, const char*, const std::string&) { told += object + " "; });
        told += balance ? std::to_string(balance->Segment.StartItemIds.front()) : "none";
        EXPECT_EQ(told, expected);
    }
    EXPECT_EQ(*VariantsTable::Write({{7, 3}}), std::string("\1\0\7\0\0\0\3\0\0\0", 10));
}

}  // namespace events::preparation
