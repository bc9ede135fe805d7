#include "banners/cards/PromoCard.h"
#include "core/runtime/ScreenUtils.h"
#include "engine/data/Types.h"
#include "tests/screens/win/WonLevel.h"
#include "ui/popups/QuellPopup.h"
#include "ui/windows/Transitions.h"

#include <gtest/gtest.h>

namespace screens {
namespace {

using platform::AdKind;

class WinScreenTest : public testing::Test, protected WonLevel {
protected:
    static float AlphaOf(const char* path) {
        return engine::FindShown(path)->Get<engine::CanvasGroup>()->Alpha;
    }
    static float PreviewScale() { return engine::FindShown("board/preview")->Scale.X; }
};

TEST_F(WinScreenTest, TheWaysOnAppearWhenTheAdHasGone) {
    Ads->SetIsEnabled(AdKind::Interstitial, true);
    Win();
    EXPECT_FLOAT_EQ(PreviewScale(), 1.78f);
    App.Run(0.7);
    EXPECT_FLOAT_EQ(PreviewScale(), 1.61f);
    App.Run(0.8);
    const engine::Vec2 next = engine::MiddleOf(*engine::FindShown("buttons/next"));
    App.Tap(next);  // the ad is asked for, but hasn't opened yet
    App.Run(2);
    ASSERT_TRUE(Ads->IsInterstitialShown());
    EXPECT_FLOAT_EQ(AlphaOf("buttons"), 0);
    EXPECT_EQ(Modes.Told(), "") << "what can't be seen isn't tapped, and no question opens below the ad";

    App.Run(2);
    App.Tap("native_screen/card/first");
    App.Run(0.7);
    EXPECT_FALSE(Ads->IsInterstitialShown());
    EXPECT_FLOAT_EQ(PreviewScale(), 1);
    EXPECT_FLOAT_EQ(AlphaOf("buttons"), 1);
    EXPECT_FLOAT_EQ(AlphaOf("content/heading"), 1);
    App.Tap(next);
    App.Tap(next);  // in a hurry
    App.Run(0.5);
    EXPECT_EQ(Modes.Told(), "opened;next;");
}

TEST_F(WinScreenTest, LooksAsTheModeSays) {
    using enum services::WinScreenButtonType;
    const auto textOf = [](const char* path) { return engine::FindShown(path)->Get<engine::Label>()->Text; };
    Modes.Look = {.ScreenId = "dc_win_screen",
        .TitleKey = "common_done"_text,
        .LineKey = "game_screen_level_nr"_text,
        .LineValues = {"14"},
        .Mark = engine::FindTemplate("effects/burst"),
        .Picture = engine::FindTemplate("kit/progress_ring"),
        .HasOffers = false,
        .Buttons = {{Continue, [this] { Modes.OpenWinScreen({}, {}); }}},
        .ButtonTextKeys = {{Continue, "common_ok"_text}}};
    Win();
    App.Run(2.2);
    EXPECT_EQ(Windows->GetTop()->ScreenId(), "dc_win_screen");
    EXPECT_EQ(textOf("heading/title"), "Done");
    EXPECT_EQ(textOf("heading/line"), "Level 14");
    EXPECT_EQ(textOf("continue/face/lines/text"), "OK");
    EXPECT_NE(engine::FindShown("mark/particles"), nullptr);
    EXPECT_NE(engine::FindShown("own_picture/progress_ring"), nullptr);
    EXPECT_EQ(engine::FindShown("front/picture"), nullptr);
    EXPECT_EQ(engine::FindShown("buttons/next"), nullptr);
    Windows->Open<ui::QuellPopupController>({.TitleKey = "common_ok"_text});
    App.Run(1);
    Windows->Back(nullptr);
    App.Run(0.5);
    EXPECT_FLOAT_EQ(PreviewScale(), 1) << "without offers, the level is celebrated once";
    App.Tap("buttons/continue");
    App.Run(0.5);
    EXPECT_EQ(Modes.Told(), "opened;won;");
}

TEST_F(WinScreenTest, GoesOnAtOnceWithoutAnAd) {
    Win();
    App.Run(2.2);
    EXPECT_FLOAT_EQ(AlphaOf("buttons"), 1);
    EXPECT_EQ(engine::FindShown("buttons/continue"), nullptr) << "the mode gave no such way";
    App.Tap("buttons/main");
    App.Run(0.5);
    EXPECT_EQ(Modes.Told(), "opened;main;");
}

TEST_F(WinScreenTest, TheBackKeyDoesNothingAlsoAfterAPopup) {
    Win();
    App.Run(1);
    App.Back();
    App.Run(1.5);
    App.Back();
    EXPECT_TRUE(Windows->IsOpened<WinScreenController>());
    Windows->Open<ui::QuellPopupController>(
        {.TitleKey = "common_ok"_text, .Button1Data = {"common_ok"_text, [this] { Windows->Back(nullptr); }}},
        {.IsPopup = true});
    App.Run(1);
    App.Back();
    App.Run(1);
    EXPECT_FALSE(Windows->IsOpened<ui::QuellPopupController>());
    App.Back();
    App.Run(1);
    ASSERT_TRUE(Windows->IsOpened<WinScreenController>());
    App.Tap("buttons/next");
    App.Run(0.5);
    EXPECT_EQ(Modes.Told(), "opened;next;") << "the game mode hears of each win screen once";
}

TEST_F(WinScreenTest, WhoComesBackSeesTheCelebrationAgain) {
    Win();
    App.Run(2.2);
    Ads->SetIsEnabled(AdKind::Interstitial, true);
    Windows->Open<ui::QuellPopupController>({.TitleKey = "common_ok"_text});
    App.Run(1);
    Windows->Back(nullptr);
    App.Run(0.9);
    EXPECT_FLOAT_EQ(PreviewScale(), 1.61f);
    const engine::Vec2 next = engine::MiddleOf(*engine::FindShown("buttons/next"));
    App.Run(0.7);
    App.Tap(next);
    App.Run(4);
    EXPECT_EQ(Modes.Told(), "opened;") << "the ad would open over the next level";
    App.Tap("native_screen/card/first");
    App.Run(0.7);
    EXPECT_FLOAT_EQ(PreviewScale(), 1);
    App.Tap(next);
    App.Run(0.5);
    EXPECT_EQ(Modes.Told(), "next;") << "the game mode hears of each win screen once";
}

TEST_F(WinScreenTest, AnAdMayOutliveTheScreen) {
    Ads->SetIsEnabled(AdKind::Interstitial, true);
    Win();
    App.Run(2);
    Windows->Unload();
    App.Run(4);
    App.Tap("native_screen/card/first");
    App.Run(1);
    EXPECT_FALSE(Ads->IsInterstitialShown());
}

/// Some cards, as features bring them.
struct SomeCards : banners::IWidgetsProvider {
    explicit SomeCards(std::uint32_t count) : Count(count) {}
    std::vector<banners::WidgetData> GetWidgetsData(gameplay::GameMode) override {
        std::vector<banners::WidgetData> cards;
        for (std::uint32_t i = 0; i < Count; ++i) {
            const auto position = std::make_shared<int>(0);
            Positions.push_back(position);
            const auto tap = [this, position] {
                ++Taps;
                TappedPosition = *position;
            };
            cards.push_back(banners::PromoCard::Of({.Title = "common_ok"_text, .Text = "common_done"_text},
                {.Id = {0, 0, i},
                    .Button = banners::CardButton{"common_ok"_text, tap},
                    .Shown = [this] { ++Seen; },
                    .Position = position}));
        }
        if (IsFirstFaulty) {
            cards.front().FillContent = [](engine::Node&) { throw std::logic_error("a mistake"); };
        }
        return cards;
    }
    std::uint32_t Count;
    bool IsFirstFaulty = false;
    int Taps = 0, Seen = 0, TappedPosition = 0;
    std::vector<std::shared_ptr<int>> Positions;
};

TEST_F(WinScreenTest, CardsMayBeShownAgainAtOnce) {
    using banners::CardText, banners::PromoCard;
    SomeCards features(1);
    Cards.Register(features);
    Win();
    App.Run(4);
    int taps = 0, seen = 0;
    auto& cards = Windows->GetView<WinScreenView>()->Cards();
    const auto narrow = engine::ReadTemplate(
        R"(<Node from="banners/card"><Node name="face"><Rect anchors="0 0 1 1" size="-20 -30"/></Node></Node>)",
        "a package's card");
    ASSERT_TRUE(narrow) << narrow.Fault();
    cards.Fill({PromoCard::Of({.Title = {"game_screen_level_nr"_text, {"12"}}, .Text = "common_done"_text},
                    {.Id = {0, 0, 1},
                        .Button = banners::CardButton{CardText::Ready("Anna"), [&taps] { ++taps; }},
                        .Shown = [&seen] { ++seen; }}),
        PromoCard::Of(
            {.Title = "common_ok"_text}, {.Id = {0, 0, 2}, .Card = *narrow, .Shown = [&seen] { ++seen; }})});
    cards.ShowWidgets();
    EXPECT_EQ(seen, 2);
    App.Run(0.1);
    const auto textOf = [](const char* path) { return engine::FindShown(path)->Get<engine::Label>()->Text; };
    EXPECT_EQ(textOf("[0.0.1]/face/header/button/face/text"), "Anna");
    EXPECT_EQ(textOf("[0.0.1]/face/place/promo/texts/title"), "Level 12");
    const engine::Rect& second = engine::RectOf(*engine::FindShown("[0.0.2]/face"));
    EXPECT_FLOAT_EQ(second.GetInsetFromParentEdge(engine::Edge::Top, engine::Edge::Top), 12)
        << "the gap between the cards";
    App.Tap("[0.0.1]/face/header/button");
    EXPECT_EQ(taps, 1);
    seen = 0;
    cards.Reveal();
    App.Run(0.05);
    cards.ShowWidgets();
    App.Run(1);
    EXPECT_EQ(seen, 2) << "cards that are coming already";
}

TEST_F(WinScreenTest, NobodyTapsACardBeforeItComes) {
    SomeCards features(1);
    Cards.Register(features);
    Ads->SetIsEnabled(AdKind::Interstitial, true);
    Win();
    App.Run(1.55);  // the ad is asked for, but hasn't opened yet
    App.Tap("[0.0.0]/face/header/button");
    EXPECT_EQ(features.Taps, 0);
    App.Run(4);
    App.Tap("native_screen/card/first");
    App.Run(1.5);
    App.Tap("[0.0.0]/face/header/button");
    EXPECT_EQ(features.Taps, 1);
}

TEST_F(WinScreenTest, TheWaysOnAppearAfterAWindowThatCoveredTheAdsEnd) {
    Ads->SetIsEnabled(AdKind::Interstitial, true);
    Win();
    App.Run(1.55);
    const auto slide = [](ui::QuellTransitionType type) {
        return std::make_shared<ui::QuellTransition>(type, ui::QuellTransitionDirection::DownToUp);
    };
    Windows->Open<ui::QuellPopupController>(
        {.TitleKey = "common_ok"_text}, {.Transition = slide(ui::QuellTransitionType::Forward)});
    App.Run(4);
    App.Tap("native_screen/card/first");
    App.Run(1);
    Windows->Back(slide(ui::QuellTransitionType::Back));
    App.Run(2);
    App.Tap("buttons/next");
    App.Run(0.5);
    EXPECT_EQ(Modes.Told(), "opened;next;");
}

TEST_F(WinScreenTest, ACardThatEndsBeforeItsTurnDoesNotCome) {
    SomeCards features(5);
    Cards.Register(features);
    Win();
    for (int i = 0; i < 100 && features.Seen == 0; ++i) App.Run(0.05);
    ASSERT_EQ(features.Seen, 1);
    features.TerminationRequest.Raise({0, 0, 2});
    App.Run(2);
    EXPECT_EQ(features.Seen, 4);
    EXPECT_EQ(engine::FindAllShown("face/place").size(), 4u);
    App.Tap("[0.0.1]/face/header/button");
    EXPECT_EQ(features.TappedPosition, 2);
    features.TerminationRequest.Raise({0, 0, 0});
    const auto height = [] { return engine::MiddleOf(*engine::FindShown("[0.0.1]/face")).Y; };
    float before = height(), way = 0;
    for (int i = 0; i < 60; ++i) {
        App.Step();
        EXPECT_LT(height() - before, way + 6) << "the cards below close the gap smoothly";
        way = height() - before;
        before = height();
    }
    App.Tap("[0.0.1]/face/header/button");
    EXPECT_EQ(features.TappedPosition, 1) << "the log hears where the card stands now";
    EXPECT_EQ(*features.Positions.front(), -1);
}

TEST_F(WinScreenTest, TheScreenTurnsAgainWhenAWindowHidesTheCards) {
    const auto turning = engine::ReadTemplate("<Node><CoreDeviceOrientationManager>"
                                              "<phone portrait='true' landscapeLeft='true'/>"
                                              "</CoreDeviceOrientationManager></Node>",
        "test");
    engine::Instantiate(**turning, &engine::Scenes().Kept());
    SomeCards features(5);
    Cards.Register(features);
    Modes.Look.KeepsOrientation = true;
    Win();
    for (int i = 0; i < 100 && features.Seen == 0; ++i) App.Run(0.05);
    App.Device().Turn();
    EXPECT_FALSE(core::ScreenUtils::IsLandscape());
    Windows->Open<ui::QuellPopupController>({.TitleKey = "common_ok"_text});
    App.Run(1);
    EXPECT_TRUE(core::ScreenUtils::IsLandscape());
}

TEST_F(WinScreenTest, AMistakeOfOneFeatureCostsOnlyItsCard) {
    SomeCards features(3);
    features.IsFirstFaulty = true;
    Cards.Register(features);
    Win();
    App.Run(4);
    EXPECT_EQ(features.Seen, 2);
    App.Tap("buttons/next");
    App.Run(0.5);
    EXPECT_EQ(Modes.Told(), "opened;next;");
}

TEST_F(WinScreenTest, TheBoardGrowsIntoTheRoomOfTheLastCard) {
    const auto height = [] { return engine::RectOf(*engine::FindShown("preview_area")).Height(); };
    SomeCards features(1);
    Cards.Register(features);
    Win();
    App.Run(3);
    ASSERT_FLOAT_EQ(height(), 180);
    features.TerminationRequest.Raise({0, 0, 0});
    float before = height();
    for (int i = 0; i < 60; ++i) {
        App.Step();
        EXPECT_LT(height() - before, 10) << "smoothly";
        before = height();
    }
    EXPECT_FLOAT_EQ(height(), 210);
}

struct NarrowWinScreenTest : testing::Test, WonLevel {
    NarrowWinScreenTest() : WonLevel({.Device = "narrow"}) {}
};

TEST_F(NarrowWinScreenTest, ASingleButtonGivesCardsTheRoomThatASecondOneWouldHave) {
    using enum services::WinScreenButtonType;
    const auto height = [](const char* path) { return engine::RectOf(*engine::FindShown(path)).Height(); };
    Win();
    App.Run(3);
    const float two = height("safe_area/buttons");
    Modes.Look = {.Buttons = {{Continue, [] {}}}};
    for (const std::uint32_t count : {1u, 2u}) {
        SCOPED_TRACE(count);
        Windows->Back(nullptr);
        App.Run(1);
        SomeCards features(count);
        Cards.Register(features);
        Win();
        App.Run(3);
        EXPECT_NEAR(height("view/content"), height("safe_area/view"), 0.1) << "all is seen at once";
        EXPECT_EQ(height("safe_area/buttons") < two, count == 2) << "it moves only if it must";
        Cards.Unregister(features);
    }
}

/// Content that moves, and wants to be seen then.
struct LivelyContent final : banners::CardContent {
    void Fields(engine::Visitor&) {}
    bool HasAnimation() const override { return true; }
    bool IsNeedFocusForAnimation() const override { return true; }
};

TEST_F(WinScreenTest, TheListGoesToALivelyCardAndTakesFingersAfterwards) {
    engine::Types().Add<LivelyContent>();
    struct LivelyLast final : SomeCards {
        using SomeCards::SomeCards;
        std::vector<banners::WidgetData> GetWidgetsData(gameplay::GameMode) override {
            auto cards = SomeCards::GetWidgetsData({});
            cards.back().Content = *engine::ReadTemplate(
                "<Node name='lively'><Rect/><LayoutElement min='-1 66'/><LivelyContent/></Node>", "test");
            cards.back().FillContent = {};
            return cards;
        }
    } features(5);
    Cards.Register(features);
    Win();
    const auto& scroll = *engine::FindShown("safe_area/view")->Get<engine::ScrollView>();
    const auto pull = [&] { App.Drag({180, 400}, {180, 300}, 0.3); };
    for (int i = 0; i < 300 && scroll.Position().Y == 1; ++i) App.Step();
    pull();
    App.Run(1);
    const float goal = scroll.Position().Y;
    EXPECT_LT(goal, 1);
    App.Run(1);
    EXPECT_FLOAT_EQ(scroll.Position().Y, goal);
    pull();
    EXPECT_GT(scroll.Position().Y, goal);
    EXPECT_LT(scroll.Position().Y, 1);
    Windows->Open<ui::QuellPopupController>({.TitleKey = "common_ok"_text});
    App.Run(1);
    Windows->Back(nullptr);
    App.Run(0.5);
    EXPECT_FLOAT_EQ(scroll.Position().Y, 1) << "the celebration begins at the top";
}

TEST_F(WinScreenTest, CardsComeWithoutMovingAnythingAndNextWorksMeanwhile) {
    const auto boardAt = [] { return engine::MiddleOf(*engine::FindShown("preview_area")).Y; };
    for (const std::uint32_t count : {0u, 1u, 5u}) {
        SCOPED_TRACE(count);
        SomeCards features(count);
        Cards.Register(features);
        Win();
        App.Run(0.1);
        const float board = boardAt();
        App.Run(1.45);  // the board begins to land
        const engine::Vec2 next = engine::MiddleOf(*engine::FindShown("buttons/next"));
        for (int i = 0; i < 20; ++i) {
            App.Run(0.1);
            EXPECT_FLOAT_EQ(boardAt(), board);
            EXPECT_EQ(engine::MiddleOf(*engine::FindShown("buttons/next")), next);
        }
        const float height = engine::RectOf(*engine::FindShown("preview_area")).Height();
        EXPECT_FLOAT_EQ(height, count == 0 ? 210 : 180);
        EXPECT_EQ(engine::FindAllShown("face/place").size(), count);
        App.Drag({180, 300}, {180, 500}, 0.3);
        if (count == 5) {
            App.Run(2);
            App.Tap("[0.0.3]/face/header/button");
            EXPECT_EQ(features.Taps, 1) << "the list scrolls";
        } else {
            EXPECT_FLOAT_EQ(boardAt(), board) << "all is seen, so nothing can be pulled";
        }
        App.Tap(next);
        App.Run(0.5);
        EXPECT_EQ(Modes.Told(), "opened;next;");
        Cards.Unregister(features);
        App.Run(1);
        EXPECT_EQ(engine::FindShown("face/place"), nullptr) << "they go with their feature";
        Windows->Back(nullptr);
        App.Run(1);
    }
}

}  // namespace
}  // namespace screens
