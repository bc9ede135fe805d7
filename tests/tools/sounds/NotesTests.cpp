#include "tools/sounds/Notes.h"

#include <gtest/gtest.h>

#include <utility>

namespace tools {
namespace {

TEST(SoundNotes, ALineGoesFromStepToStep) {
    const auto scores = ReadNotes("# a comment\n"
                                  "tune 2000 -6 100\n"
                                  "  wood x.5 C4 . | A4+F#5 @10 -3dB B0\n"
                                  "click 50 -12\n"
                                  "  glass @20 E5\n");
    ASSERT_TRUE(scores) << scores.Fault();
    ASSERT_EQ(scores->size(), 2u);
    std::vector<std::pair<int, int>> notes;
    for (const Score& score : *scores)
        for (const Note& note : score.Notes) notes.emplace_back(note.Start, note.Key);
    EXPECT_EQ(notes, (std::vector<std::pair<int, int>>{{0, 60}, {200, 69}, {200, 78}, {1000, 23}, {20, 76}}));
    const Note& last = scores->front().Notes.back();
    EXPECT_EQ(last.Fading, 0.5f);
    EXPECT_EQ(last.Level, -3);
}

TEST(SoundNotes, WhatCantBeReadIsNamedByItsLine) {
    const struct {
        const char* Name;
        const char* Line;
    } cases[] = {
        {"an unknown body", "  tin A4"},
        {"no such note", "  wood H4"},
        {"a flat", "  wood Bb4"},
        {"a number without a unit", "  wood -3 A4"},
        {"no fading at all", "  wood x0 A4"},
        {"behind the end", "  wood @100 A4"},
        {"a sound without a length", "next"},
    };
    for (const auto& [name, line] : cases) {
        SCOPED_TRACE(name);
        const auto scores = ReadNotes(std::string("click 100 -12\n") + line);
        ASSERT_FALSE(scores);
        EXPECT_TRUE(scores.Fault().starts_with("notes.txt:2: ")) << scores.Fault();
    }
}

}  // namespace
}  // namespace tools
