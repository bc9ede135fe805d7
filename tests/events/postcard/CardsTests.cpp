#include "banners/RegisterTypes.h"
#include "engine/data/Types.h"
#include "events/core/RegisterTypes.h"
#include "events/postcard/PostcardEvent.h"
#include "events/postcard/RegisterTypes.h"
#include "events/postcard/cards/Postcard.h"
#include "gallery/events/SampleEvent.h"
#include "tests/ui/kit/KitTest.h"

namespace events::postcard {

TEST(PostcardLayout, NothingOverlapsOnAnyScreen) {
    const PostcardLayoutSettings settings;
    const struct {
        const char* Name;
        engine::Vec2 Screen;
        bool IsTablet;
    } cases[] = {
        {"a phone", {390, 844}, false},
        {"a phone without room to spare", {390, 640}, false},
        {"a tablet", {700, 1000}, true},
        {"a turned tablet", {1000, 700}, true},
    };
    for (const auto& [name, screen, isTablet] : cases) {
        SCOPED_TRACE(name);
        const PostcardLayout layout = PostcardLayout::Of(settings, screen, isTablet);
        const float timer = isTablet ? settings.TabletTimer : 0;  // a phone's stands beside the way back
        const float header = isTablet ? settings.TabletCardHeader : settings.PhoneCardHeader;
        const float dots = isTablet ? settings.TabletPaginator : settings.PhonePaginator;
        const float button = isTablet ? settings.TabletButton : settings.PhoneButton;
        EXPECT_GT(layout.Card, screen.X / 3) << "big enough to be played on";
        EXPECT_LE(layout.Card, screen.X);
        EXPECT_GE(layout.CardTop, layout.TimerTop + timer + header);
        EXPECT_LE(layout.CardTop + layout.Card + dots + layout.PaginatorBottom, screen.Y);
        EXPECT_GE(layout.PaginatorBottom, layout.ButtonBottom + button);
        EXPECT_GE(layout.ButtonBottom, 0);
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
        _look = gallery::SampleEvent(PostcardInfo(), "sea_mail").Get<PostcardLook>("screen");
    }
    std::shared_ptr<const PostcardLook> _look;
};

TEST_F(Cards, CoverTheirPictureWithoutGapsWhateverTheirSize) {
    for (const std::size_t side : {3u, 4u, 15u}) {
        SCOPED_TRACE(side);
        Postcard* card = &Make<Postcard>("events/postcard/card");
        card->Show({std::vector<CellState>(side * side), StageState::Playing}, {}, *_look);
        _app.Step();
        const auto& cells = card->GetNode().Find("size/leap/paper/hole/grid")->Children();
        const engine::Rect& first = engine::RectOf(*cells.front());
        const engine::Rect& last = engine::RectOf(*cells.back());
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

TEST_F(Cards, ShowWhateverTheirPackageHasForFullOnesOnlyThen) {
    CardLook own = _look->Cards.back();
    own.Done = engine::ReadTemplate(R"(<Node name="rays"><RotatingScript/></Node>)", "rays").ValueOr(nullptr);
    for (const auto state : {StageState::Playing, StageState::Complete}) {
        Postcard& card = Make<Postcard>("events/postcard/card");
        card.Show({std::vector<CellState>(9), state}, own, *_look);
        EXPECT_EQ(card.GetNode().Find("size/leap/paper/hole/picture/rays")->Active(),
            state == StageState::Complete);
    }
}

struct Fireworks final : StageAnimation {
    void Fields(engine::Visitor&) {}
    void Initialize(std::uint32_t eventId, std::uint32_t stage) override {
        Told = std::to_string(eventId) + "/" + std::to_string(stage);
    }
    void SetIsRunning(bool isRunning) override { Told += isRunning ? " on" : " off"; }

    std::string Told;
};
TEST_F(Cards, MayHaveAnAnimationOfAnotherBuild) {
    engine::Types().Add<Fireworks>();
    CardLook own;
    own.Done = engine::ReadTemplate(R"(<Node name="sky"><Fireworks/></Node>)", "sky").ValueOr(nullptr);
    Postcard& card = Make<Postcard>("events/postcard/card");
    const CellState won{.State = PostcardLevelState::Complete};
    card.Show({std::vector<CellState>(9, won), StageState::Complete, 7, 2}, own, *_look);
    card.SetIsInSight(true, false);
    card.SetIsInSight(false, false);
    const engine::Node& sky = *card.GetNode().Find("size/leap/paper/hole/picture/sky");
    EXPECT_EQ(sky.Get<Fireworks>()->Told, "7/2 on off");
}

TEST_F(Cards, MarkTheChosenCellAsTheirPackageSays) {
    PostcardLook look = *_look;
    look.IconUnlockedScale = 1.5f;
    look.IconInProgressScale = 0.5f;
    look.SelectedAnimationScale = 0.6f;
    look.SelectedAnimationDuration = 0.25f;
    look.FadesCounters = false;
    Postcard& card = Make<Postcard>("events/postcard/card");
    std::vector<CellState> cells(9);
    cells[1].Progress = 0.5f;
    card.Show({cells, StageState::Playing}, {}, look);
    for (const auto& [cell, rests] : {std::pair(0u, 1.5f), {1u, 0.5f}}) {
        card.Choose(cell);
        const auto& mark =
            *card.GetNode().Find("size/leap/paper/hole/grid")->Children()[cell]->Find("body/face/next");
        _app.Run(0.25);
        EXPECT_NEAR(mark.Scale.X, rests, 0.1f);
        _app.Run(0.25);
        EXPECT_NEAR(mark.Scale.X, rests * 0.6f, 0.1f);
    }
    card.SetIsInSight(false, false);
    EXPECT_EQ(card.GetNode().Find("counter")->Get<engine::CanvasGroup>()->Alpha, 1);
}

}  // namespace events::postcard
