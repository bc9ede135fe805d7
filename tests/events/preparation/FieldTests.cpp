#include "engine/data/Types.h"
#include "engine/debug/TestApp.h"
#include "engine/scene/Template.h"
#include "events/preparation/field/EventPreparationItemShine.h"
#include "events/preparation/field/FieldLayout.h"
#include "events/preparation/field/FieldState.h"
#include "events/preparation/points/CardNumbers.h"

#include <gtest/gtest.h>

namespace events::preparation {

using Ids = std::vector<std::uint32_t>;

namespace {

FieldState State(std::int32_t progress, std::int32_t lastAwarded, bool isWin = false) {
    return {.StartItems = {1, 2},
        .Steps = {{0, 2, {1}, {5}, {}}, {3, 5, {}, {6}, {}}, {6, 9, {5}, {7}, {2}}},
        .Progress = progress,
        .LastAwarded = lastAwarded,
        .IsWin = isWin};
}

/// "done 1/3:0.33* locked": each step, the one in the middle marked.
std::string Text(const FieldState::Strip& strip) {
    const char* states[] = {"done", "", "locked", "won"};
    std::string text;
    for (std::size_t i = 0; i < strip.Steps.size(); ++i) {
        const StepData& step = strip.Steps[i];
        text += (i > 0 ? " " : "") + std::string(states[static_cast<int>(step.State)]);
        if (step.State == StepState::Current)
            text += std::to_string(step.Done) + "/" + std::to_string(step.All) + ":" +
                    std::to_string(static_cast<int>(step.Progress * 100));
        if (static_cast<int>(i) == strip.Current) text += "*";
    }
    return text;
}

}  // namespace

TEST(PreparationField, ShowsWhatThePlayerHasSeenAndThenWhatIsNew) {
    const struct {
        const char* Name;
        FieldState State;
        Ids Opened;
        std::size_t NewSteps;
    } cases[] = {
        {"nothing was passed", State(2, -1), {1, 2}, 0},
        {"the first step is new", State(4, -1), {1, 2}, 1},
        {"it was seen", State(4, 2), {2, 5}, 0},
        {"the next one", State(6, 2), {2, 5}, 1},
        {"two at once", State(6, -1), {1, 2}, 2},
        {"all is won, and the last one not seen yet", State(9, 5, true), {2, 5, 6}, 1},
        {"all was seen", State(9, 9, true), {6, 7}, 0},
    };
    for (const auto& [name, state, opened, newSteps] : cases) {
        SCOPED_TRACE(name);
        EXPECT_EQ(state.OpenedItems(), opened);
        EXPECT_EQ(state.NewSteps().size(), newSteps);
    }
}

TEST(PreparationField, TheStripTellsHowFarEachStepIs) {
    const FieldState state = State(4, 2);
    EXPECT_EQ(Text(state.StripNow()), "done 1/3:33* locked");
    EXPECT_EQ(Text(state.StripAt(4, false, true)), "done 3/3:100* locked");
    EXPECT_EQ(Text(state.StripAt(4, true, false)), "done won* locked");
    EXPECT_EQ(Text(state.StripAt(10, false, false)), "done* done done");
    // Before a new step is shown, its own one is full.
    EXPECT_EQ(Text(State(4, -1).StripBefore()), "3/3:100* locked locked");
}

TEST(PreparationField, ACardTellsHowMuchIsMissingForTheNextGift) {
    const auto text = [](const CardNumbers& n) {
        return std::to_string(n.Progress) + ">" + std::to_string(n.Next) + "/" + std::to_string(n.Target) +
               " " + std::to_string(n.Items) + (n.IsStepPassed ? " gift" : "") +
               (n.NextTarget > 0 ? " then " + std::to_string(n.NextTarget) : "");
    };
    EXPECT_EQ(text(CardNumbers::Still(State(4, 2))), "1>1/3 1");
    EXPECT_EQ(text(CardNumbers::Still(State(9, 9, true))), "4>4/4 3");
    EXPECT_EQ(text(CardNumbers::Moving(State(5, 2), 4)), "1>2/3 1");
    EXPECT_EQ(text(CardNumbers::Moving(State(6, 2), 4)), "1>3/3 1 gift then 4");
    EXPECT_EQ(text(CardNumbers::Moving(State(9, 5, true), 8)), "2>4/4 2 gift");
    // Points may pass two steps at once; each is told.
    EXPECT_EQ(FirstPassedStep(State(7, -1), 1), (PassedStep{3, 3, 0, 2}));
    EXPECT_EQ(FirstPassedStep(State(7, -1), 5), (PassedStep{3, 4, 1, 5}))
        << "one was missing when the card came last";
    EXPECT_EQ(FirstPassedStep(State(7, -1), 6), std::nullopt);
}

TEST(PreparationField, FillsEveryScreen) {
    const engine::Vec2 picture{480, 812}, landscape{1088, 812};
    const struct {
        const char* Name;
        engine::Vec2 Screen;
        bool IsTablet;
        float Factor;
    } cases[] = {
        {"a phone sees the picture's middle", {375, 812}, false, 1},
        {"a wide phone", {480, 720}, false, 1},
        {"a turned tablet", {1280, 800}, true, 1280 / 1088.0f},
        {"an upright one", {768, 1024}, true, 1024 / 812.0f},
    };
    for (const auto& [name, screen, isTablet, factor] : cases) {
        SCOPED_TRACE(name);
        const FieldLayout layout = FieldLayout::Of(screen, picture, landscape, isTablet);
        EXPECT_FLOAT_EQ(layout.Factor, factor);
        const engine::Vec2 covers = (isTablet ? landscape : picture) * layout.Factor;
        EXPECT_GE(covers.X, screen.X - 0.01f);
        EXPECT_GE(covers.Y, screen.Y - 0.01f);
    }
}

TEST(PreparationField, NamesEachFaultOfItsLook) {
    const auto picture = std::make_shared<engine::Sprite>();
    FieldLook look;
    EXPECT_EQ(look.Faults(true),
        "background_null,sprite_left_null,sprite_right_null,landscape_size_empty,items_empty");
    EXPECT_EQ(look.Faults(false), "background_null,landscape_size_empty,items_empty");
    look.Background = picture;
    look.LandscapeSize = {1088, 812};
    for (const std::uint32_t id : {3u, 7u, 4u, 7u}) {
        FieldItem item;
        item.Id = id;
        item.Picture = picture;
        look.Items.push_back(item);
    }
    FieldLight light;
    light.Id = 7;
    light.SortingIndex = 1;
    look.Lighting = {light};
    EXPECT_EQ(look.Faults(false), "item_1_same_3_id,item_1_same_lighting_0_id,item_3_same_lighting_0_id");
    look.Items = {look.Items[0]};
    EXPECT_EQ(look.Faults(false), "");
    look.Items[0].Position = {-1, -2};
    look.Lighting.push_back(light);
    EXPECT_EQ(look.Faults(false), "item_0_pos_x_negative,pos_y_negative,lighting_0_same_1_id");

    // A package of a few kilobytes can have so many, and would keep the game busy at each start.
    look.Items[0].Position = {};
    look.Items.resize(5000, look.Items[0]);
    EXPECT_LT(look.Faults(false).size(), 1'000'000u);
}

TEST(PreparationField, AShineComesThenPulses) {
    engine::TestApp app;
    engine::Types().Add<EventPreparationItemShine>();
    const auto read = engine::ReadTemplate(R"(<Node><Image/>
        <EventPreparationItemShine image="." pulsationDuration="1" pulsationAlpha="0.2"/></Node>)",
        "shine");
    ASSERT_TRUE(read) << read.Fault();
    engine::Node& shine = engine::Instantiate(**read);
    const float& alpha = shine.Get<engine::Image>()->Color.A;
    for (int time = 0; time < 2; ++time) {
        EXPECT_EQ(alpha, 0);
        app.Run(0.4);
        EXPECT_NEAR(alpha, 1, 0.05f);
        app.Run(1);
        EXPECT_NEAR(alpha, 0.2f, 0.05f);
        app.Run(1);
        EXPECT_NEAR(alpha, 1, 0.05f);
        shine.SetActive(false);
        shine.SetActive(true);
    }
}

}  // namespace events::preparation
