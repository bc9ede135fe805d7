#include "engine/debug/TestApp.h"
#include "services/features/Feature.h"
#include "services/popups/PopUpsProvidersController.h"
#include "tests/core/TestServices.h"

#include <gtest/gtest.h>

#include <string>

namespace services {
namespace {

struct PopupTurnsTest : testing::Test {
    /// So many popups: each, once it is shown, is a letter in the story.
    struct Popups {
        char Name = 'a';
        int Count = 0;
    };
    void Add(Feature& feature, Popups& popups, int turn) {
        const auto show = [this, &popups](PopupPlace) {
            if (popups.Count == 0) return false;
            --popups.Count;
            Story += popups.Name;
            return true;
        };
        feature.AddPopups({.Changed = Changed, .Show = show, .Turn = turn});
    }
    std::string ShowAll() {
        PopUpsProvidersController screen(PopupPlace::MainScreen);
        while (screen.TryShowPopUp()) Story += ' ';
        return std::exchange(Story, "");
    }

    engine::TestApp App;
    core::TestServices Services;
    std::string Story;
    engine::Event<> Changed;
};

TEST_F(PopupTurnsTest, EachFeatureShowsItsPopupsInItsTurn) {
    Feature features, leaving;
    Popups last{'b', 2}, first{'a', 1}, gone{'c', 1};
    Add(features, last, 2);  // waits until there is a place for it
    Services->Bind(std::make_unique<PopupTurns>());
    Add(features, first, 1);
    Add(leaving, gone, 0);
    leaving.End();
    EXPECT_EQ(ShowAll(), "a b b ");
}

TEST_F(PopupTurnsTest, AFeatureMayLeaveWhileItIsAsked) {
    Services->Bind(std::make_unique<PopupTurns>());
    Feature leaving, alsoGone, staying;
    Popups gone{'b', 1}, last{'c', 1};
    leaving.AddPopups({.Changed = Changed,
        .Show =
            [&](PopupPlace) {
                alsoGone.End();
                leaving.End();
                return false;
            },
        .Turn = 1});
    Add(alsoGone, gone, 2);
    Add(staying, last, 3);
    EXPECT_EQ(ShowAll(), "c ");
}

TEST_F(PopupTurnsTest, WhatComesUpLaterShowsWhileTheScreenIsFree) {
    auto& turns = Services->Bind(std::make_unique<PopupTurns>());
    Feature features;
    Popups popups;
    Add(features, popups, 1);
    const auto comesUp = [&] {
        popups.Count = 1;
        Changed.Raise();
        turns.ShowInTurn([this] { Story += '!'; });
        return std::exchange(Story, "");
    };
    EXPECT_EQ(comesUp(), "!") << "no screen where popups take turns";
    {
        PopUpsProvidersController screen(PopupPlace::MainScreen);
        EXPECT_EQ(comesUp(), "") << "covered";
        screen.Subscribe();
        EXPECT_EQ(comesUp(), "!!") << "what the player waits for comes before news";
        screen.Unsubscribe();
        EXPECT_EQ(comesUp(), "");
    }
    EXPECT_EQ(ShowAll(), "! a ") << "nothing is lost";
}

}  // namespace
}  // namespace services
