#include "events/map/layout/MapLayout.h"
#include "events/map/layout/MapState.h"

#include <gtest/gtest.h>

namespace events::map {

namespace {

/// Pieces that are called by their places; whole ones have 5.
MapPiece Piece(std::size_t places, float height) {
    MapPiece piece{.Height = height, .Levels = {}, .RemoveIndexesOrder = {}, .Things = {}, .Road = {}};
    for (std::size_t i = 0; i < places; ++i) {
        piece.Levels.push_back({{0, 50 + 80 * static_cast<float>(i)}, MapLevelAnchor::Middle});
    }
    return piece;
}

MapLook Look() {
    MapLook look;
    look.BeforeStart = 100;
    look.AfterFinish = 200;
    look.StartNode = look.MiddleNode = Piece(5, 500);
    look.FinishNodes = {Piece(2, 200), Piece(3, 300), Piece(5, 500)};
    return look;
}

/// "5 5 2 | 4 1": how many levels stand on each piece; stages are apart.
std::string Levels(const MapLayout& layout) {
    std::string text;
    for (const MapRow& row : layout.Rows) {
        if (row.Kind == MapRowKind::Bridge) text += "| ";
        if (row.Kind == MapRowKind::Piece) text += std::to_string(row.Levels.size()) + " ";
    }
    return text;
}

}  // namespace

TEST(MapLayout, StagesOfAnyLengthFitTheirPieces) {
    const struct {
        std::vector<std::uint32_t> Stages;
        const char* Pieces;
    } cases[] = {
        {{12}, "5 5 2 "},
        {{7, 8, 10, 12}, "5 2 | 5 3 | 5 5 | 5 5 2 "},
        {{5}, "4 1 "},  // a whole start leaves one for the stage's end
        {{3}, "3 "},
        {{1, 1}, "1 | 1 "},
        {{16, 14}, "5 5 5 1 | 5 5 4 "},
        {{2, 0, 2}, "2 | | 2 "},
    };
    for (const auto& [stages, pieces] : cases) {
        SCOPED_TRACE(pieces);
        EXPECT_EQ(Levels(MapLayout::Build(Look(), stages)), pieces);
    }
}

TEST(MapLayout, WhatCantBeDrawnIsRefused) {
    EXPECT_THROW(MapLayout::Build(Look(), {}), std::invalid_argument);
    EXPECT_THROW(MapLayout::Build(Look(), {0, 0}), std::invalid_argument);
    MapLook noPlaces = Look();
    noPlaces.StartNode.Levels.clear();  // it would go on for ever
    EXPECT_THROW(MapLayout::Build(noPlaces, {3}), std::invalid_argument);
}

TEST(MapLayout, MissingLevelsLeaveThePlacesThatThePieceSays) {
    MapLook look = Look();
    look.StartNode.RemoveIndexesOrder = {5, 4, 0};  // the piece has no place 5
    const auto heights = [&look](std::uint32_t levels) {
        const MapLayout layout = MapLayout::Build(look, {levels});
        std::vector<float> all;
        for (const MapPlace& place : layout.Rows[1].Levels) all.push_back(place.At.Y);
        EXPECT_EQ(layout.Rows[1].Stones.size(), 5 - levels);  // no gap in the road
        return all;
    };
    EXPECT_EQ(heights(3), (std::vector<float>{130, 210, 290}));
    EXPECT_EQ(heights(1), (std::vector<float>{370}));  // it doesn't say enough: the lowest ones go
}

TEST(MapLayout, PicturesBesideTheRoadTakeTurnsAllTheWayUp) {
    MapLook look = Look();
    const auto a = std::make_shared<engine::Sprite>(), b = std::make_shared<engine::Sprite>();
    look.Things = {{"trees", {a, b}}};
    MapThing tree;
    tree.From = "trees";
    look.StartNode.Things = {tree, tree, tree};
    look.FinishNodes[0].Things = {tree};
    const MapLayout layout = MapLayout::Build(look, {7, 7});
    std::vector<MapLook::Picture> seen;
    for (const MapRow& row : layout.Rows) {
        for (const auto& thing : row.Things) seen.push_back(thing.Picture);
    }
    EXPECT_EQ(seen, (std::vector<MapLook::Picture>{a, b, a, b, a, b, a, b}));
    look.Background = MapType::WithBackImage;
    const MapLayout bare = MapLayout::Build(look, {7});
    for (const MapRow& row : bare.Rows) EXPECT_TRUE(row.Things.empty());
}

TEST(MapLayout, AViewShowsTheLevelAndStaysInItsStage) {
    // 0 edge 100, 600 start, 800 end, 1100 bridge, 1600, 1800 end, 2000 gate
    const MapLook look = Look();
    const MapLayout layout = MapLayout::Build(look, {7, 7});
    ASSERT_EQ(layout.Height, 2000);
    const struct {
        const char* Name;
        std::uint32_t Level;
        float View, Scrolled;
    } cases[] = {
        {"the first one, from the map's edge", 0, 500, 0},
        {"in the middle of a stage", 4, 500, 100 + 370 - 250},
        {"the second stage begins a little below its bridge's top", 7, 500, 1070},
        {"the last one", 13, 1000, 1000},
        {"a stage that is lower than the view ends at its top", 2, 1090, 0},
        {"a map that is lower than the view stands still", 13, 2500, 0},
    };
    for (const auto& [name, level, view, scrolled] : cases) {
        SCOPED_TRACE(name);
        EXPECT_NEAR(layout.ScrollTo(level, look, view), scrolled, 0.01f);
    }
}

TEST(MapState, TellsHowEachLevelStands) {
    MapState state{.LevelsByStages = {2, 1, 1}, .LevelsWon = 2, .Progress = 0, .MedalsByLevels = {}};
    const auto all = [&state] {
        std::string text;
        for (std::uint32_t level = 0; level < state.Levels(); ++level) {
            text += " -*#$"[static_cast<int>(state.StateOf(level))];
        }
        for (std::uint32_t stage = 0; stage < 2; ++stage) text += state.IsUnlocked(stage) ? 'o' : 'x';
        return text + std::to_string(state.CurrentLevel());
    };
    EXPECT_EQ(all(), "##*-ox2");
    state.CurrentLevelState = MapLevelStateType::NotPurchasedAndEnough;
    EXPECT_EQ(all(), "##$-ox2");
    state.LevelsWon = 4;  // the last stage has a single level
    EXPECT_EQ(all(), "####oo3");
    EXPECT_TRUE(state.IsCompleted());
}

}  // namespace events::map
