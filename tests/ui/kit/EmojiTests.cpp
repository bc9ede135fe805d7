#include "tests/ui/kit/KitTest.h"
#include "ui/emoji/QuellEmojiElement.h"

namespace ui {
namespace {

using EmojiTest = KitTest;

TEST_F(EmojiTest, ABadgePlaysItsActAndGoes) {
    auto& badge = Make<QuellEmojiElement>("gallery/emoji_badge");
    badge.Initialize({.EmojiId = 4, .Text = "Hurray"});
    const engine::Node& mouth = *badge.GetNode().Find("root/face/face/mouth");
    int ends = 0;
    for (int round = 0; round < 2; ++round) {  // the act ends away from rest, the next one begins there
        SCOPED_TRACE(round);
        badge.PlayAnimation([&] { ++ends; });
        EXPECT_FLOAT_EQ(mouth.Scale.X, 1);
        _app.Run(0.3 + 0.35);
        EXPECT_NEAR(mouth.Scale.X, 1.4f, 0.01f);
        EXPECT_TRUE(badge.GetNode().Active());
        EXPECT_EQ(ends, round);
        _app.Run(1.1);
        EXPECT_EQ(ends, round + 1) << "before the badge goes";
        _app.Run(0.35);
        EXPECT_FALSE(badge.GetNode().Active());
    }
    badge.PlayAnimation().OnComplete([&] { badge.PlayAnimation(); });
    _app.Run(2.5);
    EXPECT_TRUE(badge.GetNode().Active()) << "one that follows at once";
}

TEST_F(EmojiTest, ABadgeCanStayUntilCodeHidesItAndItsTemplateSaysHowItComes) {
    const auto slow = engine::ReadTemplate(R"(<Node name="slow" from="gallery/emoji_badge">
        <QuellEmojiElement duration="1" minScale="0.2" animationCurveShow="linear"/></Node>)",
        "slow");
    ASSERT_TRUE(slow) << slow.Fault();
    auto& badge = *engine::Instantiate(**slow, &_screen).Get<QuellEmojiElement>();
    badge.Initialize({.Text = "Hurray"});
    const engine::Node& root = *badge.GetNode().Find("root");
    badge.ShowAnimation();
    _app.Run(0.5);
    EXPECT_NEAR(root.Scale.X, 0.6f, 0.02f);
    _app.Run(5);
    EXPECT_FLOAT_EQ(root.Scale.X, 1);
    badge.HideAnimation();
    _app.Run(0.9);
    EXPECT_TRUE(badge.GetNode().Active());
    _app.Run(0.2);
    EXPECT_FALSE(badge.GetNode().Active());

    badge.ShowAnimation();
    _app.Run(0.5);
    badge.HideAnimation();
    EXPECT_NEAR(root.Scale.X, 0.6f, 0.02f) << "it goes from where it is";
    EXPECT_TRUE(badge.GetNode().Active());
}

TEST_F(EmojiTest, TheBadgeFitsItsTextAndItsPlace) {
    auto& badge = Make<QuellEmojiElement>("gallery/emoji_badge");
    const engine::Rect& pill = *badge.GetNode().Find("root/text")->Get<engine::Rect>();
    const auto play = [&](QuellEmojiData data) {
        badge.Initialize(std::move(data));
        badge.PlayAnimation();
        _app.Run(0.1);
    };
    play({.Text = "1"});
    EXPECT_LT(pill.Width(), 60);
    EXPECT_FLOAT_EQ(pill.Height(), 54);
    EXPECT_FLOAT_EQ(engine::RectOf(badge.GetNode()).Height(), 108);
    play({.Text = "A text that has to be broken into lines, since it is far longer than wide",
        .SubText = "and another one"});
    EXPECT_FLOAT_EQ(pill.Width(), 343 - 48);
    EXPECT_GT(pill.Height(), 60);
    play({.Text = "1", .AreaHeight = 54});
    EXPECT_FLOAT_EQ(badge.GetNode().Scale.Y, 0.5f);
    play({.EmojiId = 99, .Text = "no such emoji"});
    EXPECT_TRUE(badge.GetNode().Find("root/face")->Children().empty());
}

}  // namespace
}  // namespace ui
