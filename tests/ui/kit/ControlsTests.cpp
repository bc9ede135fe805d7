#include "engine/data/Paths.h"
#include "tests/ui/kit/KitTest.h"
#include "ui/kit/AmountFormatter.h"
#include "ui/kit/CommonEventsThemedStatesButton.h"
#include "ui/kit/ComplexImage.h"
#include "ui/kit/MultiGraphicsButton.h"
#include "ui/kit/ProgressBars.h"
#include "ui/kit/QuellBoosterButton.h"
#include "ui/kit/QuellSwitch.h"
#include "ui/kit/QuellToggleButton.h"
#include "ui/kit/SegmentedControls.h"
#include "ui/kit/TabBarController.h"
#include "ui/themes/ThemeManager.h"
#include "ui/themes/ThemedComponents.h"

namespace ui {
namespace {

using ControlsTest = KitTest;

std::string ShownText(const engine::Node& badge) {
    std::string all;
    for (const engine::Label* label : badge.AllBelow<engine::Label>()) {
        if (label->Color.A > 0.5f) all += label->Text;
    }
    return all;
}

TEST_F(ControlsTest, AmountsAreShortAndNeverRoundedUp) {
    const auto& texts = *core::ProjectContext::GetInstance<core::LocalizationController>();
    const struct {
        std::int64_t Amount;
        bool WithPlus;
        const char* Text;
    } cases[] = {{999, false, "999"},
        {-5, false, "-5"},
        {2, true, "+2"},
        {1'050, false, "1K"},
        {1'999, false, "1.9K"},
        {999'999, false, "999.9K"},
        {1'000'000, false, "1M"},
        {12'345'678, false, "12.3M"}};
    for (const auto& [amount, withPlus, text] : cases) EXPECT_EQ(FormatAmount(amount, withPlus, texts), text);
}

TEST_F(ControlsTest, ABoostersNumberRolls) {
    auto& hint = Make<QuellBoosterButton>("kit/booster");
    const engine::Node& badge = hint.Badge().GetNode();
    hint.Initialize(3);
    EXPECT_EQ(ShownText(badge), "3");
    _app.Step();
    EXPECT_FLOAT_EQ(engine::RectOf(badge).Width(), 26) << "a circle";
    hint.UpdateAmount(0);
    _app.Run(0.1);
    hint.UpdateAmount(12);
    EXPECT_EQ(ShownText(badge), "Ad") << "the first roll ended at once";
    _app.Run(0.4);
    EXPECT_EQ(ShownText(badge), "12");
    EXPECT_GT(engine::RectOf(badge).Width(), 26);
}

TEST_F(ControlsTest, ABoosterMayLookOtherwiseWhenNoneIsLeft) {
    auto& hint = Make<QuellBoosterButton>("gallery/booster_ad");
    const auto alpha = [&](const char* part) { return Part<engine::Image>(hint, part).Color.A; };
    hint.Initialize(1);
    EXPECT_EQ(ShownText(hint.Badge().GetNode()), "1");
    EXPECT_EQ(alpha("face/ad"), 0);
    hint.UpdateAmount(0);
    _app.Run(0.4);
    EXPECT_EQ(ShownText(hint.Badge().GetNode()), "+2");
    EXPECT_EQ(alpha("face/ad"), 1);
    EXPECT_EQ(alpha("face/name/icon/ad_icon"), 1);
    EXPECT_EQ(alpha("face/name/icon"), 0);
    hint.UpdateAmount(2);
    _app.Run(0.4);
    EXPECT_EQ(alpha("face/ad"), 0);
    hint.SetData({.Layout = BoosterLayout::AdBackground, .AdIncreaseAmount = 5});
    EXPECT_EQ(ShownText(hint.Badge().GetNode()), "+5") << "as many as code says";
    EXPECT_EQ(alpha("face/ad"), 1);
    hint.SetData({.ShowAdOnZero = false});
    EXPECT_EQ(ShownText(hint.Badge().GetNode()), "0");
    EXPECT_EQ(alpha("face/ad"), 0);
    hint.SetData({.Amount = 30,
        .Formatter = [](std::int64_t amount, bool) { return std::to_string(amount) + " min"; }});
    EXPECT_EQ(ShownText(hint.Badge().GetNode()), "30 min");
}

TEST_F(ControlsTest, AToggleLeavesTheDecisionToItsOwner) {
    auto& guides = Make<QuellToggleButton>("kit/toggle");
    const engine::Node& badge = guides.Badge().GetNode();
    const auto& outline = Part<engine::Image>(guides, "face/outline");
    const float width = engine::RectOf(badge).Width();
    _app.Tap(guides.GetNode());
    EXPECT_FALSE(guides.IsOn());
    guides.OnClick.Add(guides, [&] { guides.UpdateState(!guides.IsOn()); });
    _app.Tap(guides.GetNode());
    _app.Run(0.05);
    const float size = guides.GetNode().Find("face")->Scale.X;
    EXPECT_TRUE(size > 0.97f && size < 1) << "it comes back while it changes: " << size;
    _app.Run(0.4);
    EXPECT_TRUE(guides.IsOn());
    EXPECT_EQ(ShownText(badge), "On");
    EXPECT_FLOAT_EQ(engine::RectOf(badge).Width(), width) << "nothing beside it moves";
    EXPECT_FLOAT_EQ(outline.Color.A, 1);
    EXPECT_FALSE(guides.UpdateState(false, true).Active());
    EXPECT_EQ(ShownText(badge), "Off");
    EXPECT_FLOAT_EQ(outline.Color.A, 0);
    bool hasEnded = false;
    guides.UpdateState(true).OnComplete([&] { hasEnded = true; });
    _app.Run(0.1);
    EXPECT_FALSE(hasEnded);
    _app.Run(0.3);
    EXPECT_TRUE(hasEnded) << "its owner can wait for the end";
    guides.UpdateState(false);
    _app.Step();
    EXPECT_EQ(ShownText(badge), "On") << "the old text leaves, also after somebody has waited";
}

TEST_F(ControlsTest, ASwitchMovesUnlessItsOwnerDecides) {
    auto& sound = Make<QuellSwitch>("kit/switch");
    const auto& knob = Part<engine::Image>(sound, "knob");
    int clicks = 0;
    sound.OnClick.Add(sound, [&] { ++clicks; });
    EXPECT_FLOAT_EQ(knob.RectNow().Pos.X, -11);
    _app.Tap(sound.GetNode());
    _app.Tap(sound.GetNode());  // while the knob is on its way
    _app.Run(0.4);
    EXPECT_TRUE(sound.Value());
    EXPECT_FLOAT_EQ(knob.RectNow().Pos.X, 11);
    EXPECT_EQ(clicks, 1);
    sound.SetInteractable(false);
    _app.Tap(sound.GetNode());
    EXPECT_TRUE(sound.Value());
    _app.Run(0.4);
    EXPECT_EQ(knob.Color.ToHex(), "#8E98BC");
}

TEST_F(ControlsTest, ADisabledSwitchFadesAndLosesItsShadowWhileItIsOff) {
    auto& sound = Make<QuellSwitch>("gallery/shadow_switch");
    const auto& knob = Part<engine::Image>(sound, "knob");
    const auto& shadow = Part<engine::Image>(sound, "shadow");
    sound.SetInteractable(false);
    _app.Run(0.1);
    EXPECT_TRUE(shadow.Color.A > 0 && shadow.Color.A < 1) << shadow.Color.A;
    EXPECT_NE(knob.Color.ToHex(), "#8E98BC") << "it is on its way";
    _app.Run(0.3);
    EXPECT_EQ(knob.Color.ToHex(), "#8E98BC");
    EXPECT_FLOAT_EQ(shadow.Color.A, 0);
    sound.SetValue(true, false);
    EXPECT_FLOAT_EQ(shadow.Color.A, 1) << "one that is on keeps it";
    sound.SetInteractable(true, false);
    EXPECT_EQ(knob.Color.ToHex(), "#FFFFFF") << "at once, if code says so";
}

TEST_F(ControlsTest, TabsTellOfTaps) {
    using enum TabBarButtonType;
    auto& bar = Make<TabBarController>("kit/tab_bar");
    bar.SetButtons({Main, DailyChallenge, Me}, Main);
    bar.Show();
    _app.Step();
    const engine::Node& tabs = *bar.GetNode().Find("buttons");
    const auto tab = [&](const char* name) { return tabs.Find(name)->Get<TabBarButton>(); };
    EXPECT_FLOAT_EQ(engine::RectOf(tab("me")->GetNode()).Width(), 125);

    std::string story;
    _app.Tap(tab("me")->GetNode());
    EXPECT_TRUE(tab("main")->State()) << "nobody listens yet";
    bar.Subscribe([&](TabBarButtonType type) { story += std::string(engine::NameOf(type)) + " "; },
        [&] { story += "sound "; });
    _app.Tap(tab("me")->GetNode());
    _app.Tap(tab("me")->GetNode());
    EXPECT_EQ(story, "sound me me ");
    EXPECT_TRUE(tab("me")->State());
    EXPECT_FALSE(tab("main")->State());
    bar.Unsubscribe();
    _app.Tap(tab("main")->GetNode());
    EXPECT_EQ(story, "sound me me ");
    bar.SetButtons({Main, Me}, Main);
    EXPECT_EQ(tabs.Children().size(), 2u);
}

TEST_F(ControlsTest, TabNamesShareTheSizeOfTheLongest) {
    using enum TabBarButtonType;
    auto& bar = Make<TabBarController>("kit/tab_bar");
    bar.SetButtons({Main, DailyChallenge, Me}, Main);
    engine::RectOf(bar.GetNode()).SetWidth(110);
    _app.Step();
    std::vector<float> sizes;
    for (engine::Label* label : bar.GetNode().AllBelow<engine::Label>()) sizes.push_back(label->ShownSize());
    ASSERT_EQ(sizes.size(), 3u);
    EXPECT_LT(sizes[0], 12);
    EXPECT_EQ(sizes, std::vector(3, sizes[0]));
    engine::RectOf(bar.GetNode()).SetWidth(375);
    _app.Run(0.1);
    EXPECT_FLOAT_EQ(bar.GetNode().Below<engine::Label>()->ShownSize(), 12) << "there is room again";
}

TEST_F(ControlsTest, ATabMayLookOtherwise) {
    const auto text = R"(<Node name="bar" from="kit/tab_bar"><TabBarController><tabs>
        <item type="main" icon="icons/home.svg" textKey="tab_bar_main"/>
        <item type="customButton1" phoneButton="gallery/own_tab"/></tabs></TabBarController></Node>)";
    const auto original = engine::ReadTemplate(text, "bar");
    ASSERT_TRUE(original) << original.Fault();
    auto& bar = *engine::Instantiate(**original, &_screen).Get<TabBarController>();
    bar.SetButtons({TabBarButtonType::Main, TabBarButtonType::CustomButton1}, TabBarButtonType::Main);
    const engine::Node& own = *bar.GetNode().Find("buttons/customButton1");
    const auto& dot = *own.Find("dot")->Get<engine::Image>();
    EXPECT_EQ(dot.Color.ToHex(), "#7F8BB3");
    EXPECT_EQ(own.Below<engine::Label>()->Text, "More games") << "its template brings the name";
    bar.SetButtons(
        {TabBarButtonType::Main, TabBarButtonType::CustomButton1}, TabBarButtonType::CustomButton1);
    EXPECT_EQ(dot.Color, own.Find("icon")->Get<engine::Image>()->Color);
    EXPECT_NE(dot.Color.ToHex(), "#7F8BB3");
}

TEST_F(ControlsTest, SegmentsReportAndTheirOwnerSelects) {
    auto& views = Make<SegmentedControls>("kit/segmented_controls");
    std::vector<int> clicks;
    views.Init({{"A", ""}, {"B", "2"}, {"C", ""}}, [&](int index) { clicks.push_back(index); });
    _app.Step();
    const auto segments = views.GetNode().AllBelow<Segment>();
    const auto separators = views.GetNode().Find("separators")->AllBelow<engine::Image>();
    const auto& indicator = *views.GetNode().Find("slot/indicator")->Get<engine::Rect>();
    EXPECT_FLOAT_EQ(separators[0]->Color.A, 0) << "beside the selected one";
    EXPECT_FLOAT_EQ(separators[1]->Color.A, 1);
    _app.Tap(segments[2]->GetNode());
    EXPECT_TRUE(clicks.empty()) << "not subscribed";
    views.Subscribe();
    _app.Tap(segments[2]->GetNode());
    EXPECT_EQ(clicks, std::vector{2});
    EXPECT_FLOAT_EQ(indicator.Anchors.Min.X, 0) << "nothing selects itself";
    views.SelectControl(2, true);
    _app.Run(0.4);
    EXPECT_FLOAT_EQ(indicator.Anchors.Max.X, 1);
    EXPECT_FLOAT_EQ(separators[0]->Color.A, 1);
    EXPECT_FLOAT_EQ(separators[1]->Color.A, 0);
    views.SetControlBadge(7, "no such segment");
    views.SetControlState(1, false);
    _app.Step();
    EXPECT_FLOAT_EQ(indicator.Anchors.Min.X, 0.5f) << "the other two share the room";
    EXPECT_FLOAT_EQ(separators[0]->Color.A + separators[1]->Color.A, 0);
    views.Init({{"A", ""}, {"B", ""}, {"C", ""}}, {});
    EXPECT_TRUE(segments[1]->GetNode().Active()) << "new contents are shown whole";
}

TEST_F(ControlsTest, ATemplateSaysHowTheMarkMoves) {
    const auto original = engine::ReadTemplate(R"(<Node name="slow" from="kit/segmented_controls">
        <SegmentedControls changeSelectionDuration="1" selectionEase="outBack"/></Node>)",
        "slow");
    ASSERT_TRUE(original) << original.Fault();
    auto& views = *engine::Instantiate(**original, &_screen).Get<SegmentedControls>();
    views.Init({{"A", ""}, {"B", ""}}, {});
    views.SelectControl(1, true);
    _app.Run(0.5);
    const auto& indicator = *views.GetNode().Find("slot/indicator")->Get<engine::Rect>();
    EXPECT_NEAR(indicator.Anchors.Max.X, 1.044f, 0.01f) << "a little beyond, as on a spring";
    _app.Run(0.6);
    EXPECT_FLOAT_EQ(indicator.Anchors.Max.X, 1);
    views.SelectControl(0, true);
    _app.Run(0.5);
    EXPECT_NEAR(indicator.Anchors.Min.X, -0.044f, 0.01f);
}

TEST_F(ControlsTest, AHeldSegmentShrinksUnlessTheKitForbidsIt) {
    const auto sizeOfHeld = [this](std::size_t index = 1) {
        auto& views = Make<SegmentedControls>("kit/segmented_controls");
        views.Init({{"A", ""}, {"B", ""}}, {});
        _app.Step();
        const Segment& segment = *views.GetNode().AllBelow<Segment>()[index];
        _app.Press(engine::MiddleOf(segment.GetNode()));
        _app.Run(0.4);
        const float size = segment.GetNode().Find("face")->Scale.X;
        _app.Release(engine::MiddleOf(segment.GetNode()));
        engine::Destroy(views.GetNode());
        return size;
    };
    EXPECT_FLOAT_EQ(sizeOfHeld(), 0.9f);
    EXPECT_FLOAT_EQ(sizeOfHeld(0), 1) << "the selected one has nothing to offer";
    const engine::Path folder = engine::Paths().Persistent / "calm";
    ASSERT_TRUE(engine::Files().Write(
        folder / "kit" / "buttons.xml", "<ButtonSettings enableSegmentedControlsScaleAnimation='false'/>"));
    engine::Paths().ShippedFirst = folder;
    engine::Assets().Sweep();
    EXPECT_FLOAT_EQ(sizeOfHeld(), 1);
}

TEST_F(ControlsTest, AButtonOfManyGraphicsHidesSomeWhileItShowsOthers) {
    const auto text = R"(<Node name="stage"><Rect size="80 80"/>
        <MultiGraphicsButton graphics="on" flippedAlphaGraphics="off"/>
        <Button><colors fadeTime="0.1" disabled="#FFFFFF00"/></Button>
        <Node name="on"><Rect/><Image/></Node><Node name="off"><Rect/><Image/></Node></Node>)";
    const auto original = engine::ReadTemplate(text, "stage");
    ASSERT_TRUE(original) << original.Fault();
    auto& button = *engine::Instantiate(**original, &_screen).Get<engine::Button>();
    const auto alpha = [&](const char* part) { return Part<engine::Image>(button, part).Tint().A; };
    EXPECT_FLOAT_EQ(alpha("on"), 1);
    EXPECT_FLOAT_EQ(alpha("off"), 0);
    button.SetInteractable(false);
    _app.Run(0.2);
    EXPECT_FLOAT_EQ(alpha("on"), 0);
    EXPECT_FLOAT_EQ(alpha("off"), 1);
    auto& added = button.GetNode().Add("added").Add<engine::Image>();
    auto& addedInverse = button.GetNode().Add("added_inverse").Add<engine::Image>();
    button.Get<MultiGraphicsButton>()->AddGraphics({added});
    button.Get<MultiGraphicsButton>()->AddInverseGraphics({addedInverse});
    button.SetInteractable(true);
    _app.Run(0.2);
    EXPECT_FLOAT_EQ(alpha("on") + added.Tint().A, 2);
    EXPECT_FLOAT_EQ(alpha("off") + addedInverse.Tint().A, 0);
}

TEST_F(ControlsTest, AComposedButtonHasColorsForEachPartAndState) {
    auto& button = Make<CommonEventsThemedStatesButton>("gallery/composed_button");
    const auto color = [&](const char* part) { return Part<engine::Image>(button, part).Color.ToHex(); };
    EXPECT_EQ(color("star"), "#FFB938");
    _app.Press(engine::MiddleOf(button.GetNode()));
    _app.Run(0.15);
    const std::string halfway = color("star");
    EXPECT_TRUE(halfway != "#FFB938" && halfway != "#FFFFFF") << halfway;
    _app.Run(0.2);
    EXPECT_EQ(color("star"), "#FFFFFF");
    EXPECT_EQ(color("face"), "#FFB938");
    _app.Release(engine::MiddleOf(button.GetNode()));
    button.SetInteractable(false);
    _app.Run(0.4);
    EXPECT_EQ(color("star"), "#8E98BC66") << "the state's alpha";
    EXPECT_EQ(color("face"), "#E6EBF6");
    Themes().SetTheme(1);
    EXPECT_EQ(color("face"), "#2F3D78") << "in the evening";
}

TEST_F(ControlsTest, APictureOfPartsHasOneColorAndOneSwitch) {
    const auto text = R"(<Node name="lamp"><ComplexImage images="bulb; rays"/><ThemedColor colorKey="honey"/>
        <Node name="bulb"><Image/></Node><Node name="rays"><Image/></Node></Node>)";
    const auto original = engine::ReadTemplate(text, "lamp");
    ASSERT_TRUE(original) << original.Fault();
    auto& lamp = *engine::Instantiate(**original, &_screen).Get<ComplexImage>();
    _app.Step();
    const auto& rays = Part<engine::Image>(lamp, "rays");
    EXPECT_EQ(rays.Color.ToHex(), "#FFB938");
    lamp.SetColor(engine::Color{1, 0, 0, 1});
    _app.Step();
    EXPECT_EQ(rays.Color.ToHex(), "#FF0000");
    lamp.SetEnabled(false);
    EXPECT_FALSE(rays.Enabled());
    lamp.SetEnabled(true);
    EXPECT_TRUE(rays.Enabled());

    engine::Node& cupboard = _screen.Add("cupboard");
    cupboard.SetActive(false);
    auto& spare = *engine::Instantiate(**original, &cupboard).Get<ComplexImage>();
    spare.GetNode().Get<ThemedColor>()->SetEnabled(false);
    spare.SetColor(engine::Color{1, 0, 0, 1});
    cupboard.SetActive(true);
    _app.Step();
    EXPECT_EQ(Part<engine::Image>(spare, "rays").Color.ToHex(), "#FF0000") << "colored before it was shown";
}

TEST_F(ControlsTest, ARectangleFollowsOthers) {
    const auto text = R"(<Node name="page"><Rect size="100 200"/>
        <Node name="top"><Rect anchors="0 1 1 1" pivot="0.5 1" size="0 20"/></Node>
        <Node name="bottom"><Rect anchors="0 0 1 0" pivot="0.5 0" size="0 40"/></Node>
        <Node name="middle"><Rect pos="7 0"/><CenterRectTransform topBorder="top" bottomBorder="bottom"/>
          <DailyChallengeRectDuplication currentRect="." targetRect="copy"/></Node>
        <Node name="copy"><Rect size="1 1"/></Node></Node>)";
    const auto original = engine::ReadTemplate(text, "page");
    ASSERT_TRUE(original) << original.Fault();
    engine::Node& page = engine::Instantiate(**original, &_screen);
    const auto rect = [&](const char* part) -> engine::Rect& { return engine::RectOf(*page.Find(part)); };
    _app.Step();
    EXPECT_EQ(rect("middle").Pos, (engine::Vec2{7, 10})) << "halfway between 40 and 180";
    rect("top").Pos.Y = -60;
    _app.Step();
    EXPECT_FLOAT_EQ(rect("middle").Pos.Y, -20);
    rect("top").Pos.Y = -60.005f;
    rect("middle").Pos.Y = 3;
    _app.Step();
    EXPECT_FLOAT_EQ(rect("middle").Pos.Y, 3) << "too little to follow";
    engine::RectOf(page).SetHeight(400);
    _app.Step();
    EXPECT_NEAR(rect("middle").Pos.Y, -20, 0.01) << "the window was turned";
    rect("middle").SetSize({30, 50});
    _app.Step();
    EXPECT_EQ(rect("copy").SizeDelta, (engine::Vec2{30, 50}));
    EXPECT_EQ(rect("copy").Pos, rect("middle").Pos);
}

TEST_F(ControlsTest, ARingCountsSeconds) {
    auto& ring = Make<RoundedProgressBar>("kit/progress_ring");
    const auto& text = Part<engine::Label>(ring, "text");
    ring.SetProgress(0.456f);
    EXPECT_EQ(text.Text, "45%");
    EXPECT_FLOAT_EQ(ring.GetNode().Find("end")->Rotation, -164.16f);

    auto& counter = ring.GetNode().Add<ProgressBarAnimation>();
    counter.SetTarget(ring);
    std::vector<int> seconds;
    counter.OnCurrentSeconds = [&](int second) { seconds.push_back(second); };
    counter.Play(3);
    EXPECT_EQ(text.Text, "0");
    _app.Run(1.5);
    ring.GetNode().SetActive(false);
    _app.Run(5);
    ring.GetNode().SetActive(true);
    EXPECT_EQ(seconds, std::vector{1}) << "it waited";
    _app.Run(2);
    EXPECT_EQ(seconds, (std::vector{1, 2, 3}));
    EXPECT_EQ(text.Text, "3");
    EXPECT_FALSE(counter.IsPlay());
}

}  // namespace
}  // namespace ui
