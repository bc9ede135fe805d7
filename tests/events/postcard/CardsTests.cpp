#include "banners/RegisterTypes.h"
#include "events/core/RegisterTypes.h"
#include "events/core/gallery/SampleEvent.h"
#include "events/postcard/RegisterTypes.h"
#include "events/postcard/cards/Postcard.h"
#include "tests/ui/kit/KitTest.h"

namespace events::postcard {

TEST(PostcardLayout, SharesOutWhatTheScreenHas) {
    const PostcardLayoutSettings settings;
    const struct {
        const char* Name;
        engine::Vec2 Screen;
        bool IsTablet;
        PostcardLayout Expected;
    } cases[] = {
        {"a phone", {390, 800}, false, {350, 0, 208, 198, 40}},
        {"halves go to the even side", {390, 810}, false, {350, 0, 212, 204, 40}},
        {"a phone without room to spare", {390, 560}, false, {350, 0, 136, 78, 28}},
        {"a tablet", {700, 1000}, true, {500, 68, 211.5f, 228.5f, 119}},
    };
    for (const auto& [name, screen, isTablet, expected] : cases) {
        SCOPED_TRACE(name);
        const PostcardLayout layout = PostcardLayout::Of(settings, screen, isTablet);
        EXPECT_FLOAT_EQ(layout.Card, expected.Card);
        EXPECT_FLOAT_EQ(layout.TimerTop, expected.TimerTop);
        EXPECT_FLOAT_EQ(layout.CardTop, expected.CardTop);
        EXPECT_FLOAT_EQ(layout.PaginatorBottom, expected.PaginatorBottom);
        EXPECT_FLOAT_EQ(layout.ButtonBottom, expected.ButtonBottom);
    }
}

TEST(PostcardState, OneCardIsOpenAtATime) {
    const struct {
        const char* Name;
        std::vector<bool> AreFull;
        std::size_t Current;
        std::vector<StageState> Expected;
    } cases[] = {
        {"in the middle",
            {true, false, false},
            1,
            {StageState::Complete, StageState::Playing, StageState::Locked}},
        {"full, and the next one hasn't begun",
            {true, true, false},
            1,
            {StageState::Complete, StageState::Complete, StageState::Playing}},
        {"all is won", {true, true}, 1, {StageState::Complete, StageState::Complete}},
    };
    for (const auto& [name, areFull, current, expected] : cases) {
        SCOPED_TRACE(name);
        PostcardState state{.Cards = {}, .Current = current};
        for (const bool isFull : areFull) {
            const auto cell = isFull ? PostcardLevelState::Complete : PostcardLevelState::Unlocked;
            state.Cards.push_back({std::vector<CellState>(9, {.State = cell})});
        }
        state.SortCards();
        for (std::size_t i = 0; i < expected.size(); ++i) EXPECT_EQ(state.Cards[i].State, expected[i]) << i;
    }
}

class Cards : public ui::KitTest {
protected:
    Cards() {
        banners::RegisterTypes();
        events::RegisterTypes();
        postcard::RegisterTypes();
        const services::PackageEntry own[] = {
            services::PackageEntry::Needed<PostcardLook>("screen", "screen")};
        _look = SampleEvent("sea_mail", own).Get<PostcardLook>("screen");
    }
    std::shared_ptr<const PostcardLook> _look;
};

TEST_F(Cards, CoverTheirPictureWithoutGapsWhateverTheirSize) {
    for (const std::size_t side : {3u, 4u, 15u}) {
        SCOPED_TRACE(side);
        Postcard* card = &Make<Postcard>("events/postcard/card");
        card->Show({std::vector<CellState>(side * side), StageState::Playing}, {}, *_look);
        _app.Step();
        const engine::Rect& first = engine::RectOf(card->Cell(0).GetNode());
        const engine::Rect& last = engine::RectOf(card->Cell(side * side - 1).GetNode());
        const float size = 300.0f / static_cast<float>(side);
        EXPECT_FLOAT_EQ(first.Width(), size);
        EXPECT_FLOAT_EQ(first.Pos.X - size / 2, 0);
        EXPECT_NEAR(last.Pos.X + size / 2, 300, 0.01);
        EXPECT_NEAR(last.Pos.Y - size / 2, -300, 0.01);
    }
}

TEST_F(Cards, TellTheirNewsToTheEndAlsoWhenTheyGo) {
    for (const bool goes : {false, true}) {
        SCOPED_TRACE(goes);
        Postcard* card = &Make<Postcard>("events/postcard/card");
        card->Show({std::vector<CellState>(9), StageState::Playing}, _look->Cards.front(), *_look);
        int ends = 0;
        card->TakeOff(4, [&ends] { ++ends; });
        card->Celebrate(0, [&ends] { ++ends; });
        _app.Run(0.1);
        if (goes) engine::Destroy(card->GetNode());
        _app.Run(3);
        EXPECT_EQ(ends, 2);
    }
}

/// Whoever turns the cards to and fro finds them as they were.
TEST_F(Cards, MoveAboutTheirPlaceHoweverOftenTheyComeIntoSight) {
    Postcard& card = Make<Postcard>("events/postcard/card");
    const CellState won{.State = PostcardLevelState::Complete};
    card.Show({std::vector<CellState>(16, won), StageState::Complete}, _look->Cards.back(), *_look);
    const engine::Rect& waves = engine::RectOf(*card.GetNode().Find("size/leap/paper/hole/picture/done/far"));
    const float place = waves.Pos.X;
    float farthest = 0;
    for (int visit = 0; visit < 12; ++visit) {
        card.SetIsInSight(true, false);
        _app.Run(2);
        card.SetIsInSight(false, false);
        farthest = std::max(farthest, std::abs(waves.Pos.X - place));
    }
    EXPECT_GT(farthest, 5);
    EXPECT_LT(farthest, 18);
}

}  // namespace events::postcard
