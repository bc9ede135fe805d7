#include "engine/data/Paths.h"
#include "tests/ui/kit/KitTest.h"
#include "ui/kit/AmountFormatter.h"
#include "ui/kit/ProgressBars.h"
#include "ui/kit/QuellBoosterButton.h"
#include "ui/kit/QuellSwitch.h"
#include "ui/kit/QuellToggleButton.h"
#include "ui/kit/SegmentedControls.h"
#include "ui/kit/TabBarController.h"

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
    guides.UpdateState(false, true);
    EXPECT_EQ(ShownText(badge), "Off");
    EXPECT_FLOAT_EQ(outline.Color.A, 0);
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
    EXPECT_EQ(knob.Color.ToHex(), "#8E98BC");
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
