#include "core/localization/Mirroring.h"
#include "engine/draw/Image.h"
#include "tests/ui/kit/KitTest.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/themes/ThemeManager.h"

namespace ui {
namespace {

class ButtonTest : public KitTest {
protected:
    QuellAnimatedButton& _button = Make<QuellAnimatedButton>("kit/button");
    engine::Image& _face = Part<engine::Image>(_button, "face");
    const engine::Vec2 _middle = engine::MiddleOf(_button.GetNode());
    int _clicks = 0;

    void SetUp() override {
        _button.OnClick.Add(_button, [this] { ++_clicks; });
    }
};

TEST_F(ButtonTest, SinksUnderAFingerAndComesBack) {
    const auto lowered = [&] { return -_face.RectNow().Pos.Y; };
    _app.Press(_middle);
    _app.Run(0.05);
    EXPECT_TRUE(lowered() > 0 && lowered() < 3) << lowered();
    _app.Run(0.2);
    EXPECT_FLOAT_EQ(lowered(), 3) << "as deep as its lip";
    EXPECT_FLOAT_EQ(_face.GetNode().Scale.X, 0.97f);
    EXPECT_EQ(_clicks, 0);
    _app.Release(_middle);
    EXPECT_EQ(_clicks, 1);
    _app.Run(0.35);
    EXPECT_NEAR(lowered(), 0, 1e-5);
    EXPECT_FLOAT_EQ(_face.GetNode().Scale.X, 1);
}

TEST_F(ButtonTest, AnIconsPlateFadesInItsOwnColor) {
    auto& back = Make<QuellAnimatedButton>("kit/icon_button");
    const auto& plate = Part<engine::Image>(back, "face");
    _app.Press(engine::MiddleOf(back.GetNode()));
    _app.Run(0.2);
    const engine::Color pressed = plate.Color;
    EXPECT_EQ(pressed.A, 1);
    _app.Release(engine::MiddleOf(back.GetNode()));
    _app.Run(0.1);
    EXPECT_TRUE(plate.Color.A > 0 && plate.Color.A < 1) << plate.Color.A;
    EXPECT_EQ(plate.Color.WithAlpha(1).ToHex(), pressed.ToHex()) << "it isn't gray on its way to nothing";
}

TEST_F(ButtonTest, CodeGivesItAnotherSize) {
    const auto height = [&] { return engine::RectOf(_button.GetNode()).Height(); };
    EXPECT_FLOAT_EQ(height(), 50);
    _button.SetLayoutType(ButtonLayoutType::ExtraLarge);
    EXPECT_FLOAT_EQ(height(), 64);
    _button.SetLayoutSettings({.Height = 80, .Corner = 40});
    EXPECT_FLOAT_EQ(height(), 80);
    EXPECT_FLOAT_EQ(_face.Corner, 40);
    _button.SetLayoutType(ButtonLayoutType::Small);
    EXPECT_FLOAT_EQ(height(), 28) << "one of the kit's sizes again";

    _button.OnClick.Add(_button, [this] { _button.SetLayoutSettings({.Lip = 8}); });
    _app.Press(_middle);
    _app.Run(0.2);
    _app.Release(_middle);
    _app.Run(0.4);
    EXPECT_NEAR(_face.RectNow().Pos.Y, 0, 1e-5) << "it was on its old lip when the click changed that";
}

TEST_F(ButtonTest, AFingerThatSlidesAwayDoesntClick) {
    _app.Press(_middle);
    _app.Run(0.2);
    _app.Drag(_middle, _middle + engine::Vec2{0, 200});
    _app.Run(0.4);
    EXPECT_EQ(_clicks, 0);
    EXPECT_FLOAT_EQ(_face.GetNode().Scale.X, 1);
}

TEST_F(ButtonTest, ASwitchedOffButtonLooksSoAndRestsSo) {
    _button.SetInteractable(false);
    _app.Run(0.2);
    EXPECT_EQ(_face.Color.ToHex(), "#E6EBF6");
    _app.Tap(_middle);
    _app.Run(0.4);
    EXPECT_EQ(_clicks, 0);
    EXPECT_EQ(_face.Color.ToHex(), "#E6EBF6");
    _button.SetInteractable(true);
    _app.Run(0.4);
    EXPECT_EQ(_face.Color.ToHex(), "#1A63C4");
}

TEST_F(ButtonTest, AThemeChangeCountsAtOnceAlsoWhilePressed) {
    _app.Press(_middle);
    _app.Run(0.05);
    Themes().ShowTheme("evening");
    EXPECT_EQ(_face.Color.WithAlpha(1).ToHex(), "#63AEFB");
    _app.Release(_middle);
    _app.Run(0.4);
    EXPECT_EQ(_face.Color.ToHex(), "#63AEFB");
    EXPECT_FLOAT_EQ(_face.GetNode().Scale.X, 1);
}

TEST_F(ButtonTest, KeepsWhatCodeSaidBeforeItWasShown) {
    engine::Node& closed = _screen.Add("closed");
    closed.SetActive(false);
    const auto authored = engine::ReadTemplate(
        "<Node name='go' from='kit/button'><QuellAnimatedButton textKey='common_ok'/></Node>", "go");
    ASSERT_TRUE(authored) << authored.Fault();
    auto& button = *engine::Instantiate(**authored, &closed).Get<QuellAnimatedButton>();
    button.Text().SetText("Travel on");
    button.Note().SetText("2 stages left");
    button.SetStyle(ButtonStyle::Tonal);
    closed.SetActive(true);
    _app.Step();
    EXPECT_EQ(Part<engine::Label>(button, "face/lines/text").Text, "Travel on");
    EXPECT_EQ(Part<engine::Label>(button, "face/lines/note").Text, "2 stages left");
    EXPECT_EQ(Part<engine::Image>(button, "face").Color.ToHex(), "#E3ECFB");
}

TEST_F(ButtonTest, SmallOnesAreLargeEnoughForAFinger) {
    const auto row = engine::ReadTemplate(
        "<Node name='row'><Rect size='200 28'/><Row align='0.5 0.5'/><Node name='join' from='kit/button'>"
        "<QuellAnimatedButton layout='small' textKey='common_ok'/></Node></Node>",
        "row");
    ASSERT_TRUE(row) << row.Fault();
    _button.GetNode().SetActive(false);
    auto& join = Part<QuellAnimatedButton>(engine::RectOf(engine::Instantiate(**row, &_screen)), "join");
    join.OnClick.Add(join, [this] { ++_clicks; });
    _app.Run(0.1);
    const engine::Vec2 size = engine::RectOf(join.GetNode()).Size();
    EXPECT_FLOAT_EQ(size.Y, 28);
    EXPECT_LT(size.X, 70) << "as wide as its text needs";
    _app.Tap(engine::MiddleOf(join.GetNode()) + engine::Vec2{0, 20});
    EXPECT_EQ(_clicks, 1);
}

TEST_F(ButtonTest, ATemplateMayGiveItALookOfItsOwn) {
    const struct {
        const char* Name;
        const char* Settings;
        float Height;
        const char *Resting, *Pressed;
        float PressedScale;
    } cases[] = {
        {"the kit's", "/>", 50, "#1A63C4", "#1A63C4", 0.97f},
        {"own numbers",
            "><layoutSettings height='80'/></QuellAnimatedButton>",
            80,
            "#1A63C4",
            "#1A63C4",
            0.97f},
        {"own colors",
            "><normalColors backgroundColorKey='card'/><pressedColors backgroundColorKey='text'/>"
            "</QuellAnimatedButton>",
            50,
            "#FFFFFF",
            "#051242",
            0.97f},
        {"own motion", "><motion pressedScale='0.5'/></QuellAnimatedButton>", 50, "#1A63C4", "#1A63C4", 0.5f},
        {"as painted", " enableStyleUpdate='false'/>", 50, "#FF0000", "#FF0000CC", 0.97f},
        {"as large as drawn", " enableLayoutUpdate='false'/>", 70, "#1A63C4", "#1A63C4", 0.97f},
        {"unmoved", " enableAnimations='false'/>", 50, "#1A63C4", "#1A63C4", 1},
    };
    for (const auto& [name, settings, height, resting, pressed, scale] : cases) {
        SCOPED_TRACE(name);
        const auto original = engine::ReadTemplate(
            "<Node name='own' from='kit/button'><Rect size='200 70'/>"
            "<QuellAnimatedButton" +
                std::string(settings) + "<Node name='face'><Image color='#FF0000'/></Node></Node>",
            "own");
        ASSERT_TRUE(original) << original.Fault();
        auto& button = *engine::Instantiate(**original, &_screen).Get<QuellAnimatedButton>();
        const auto& face = Part<engine::Image>(button, "face");
        _app.Run(0.1);
        EXPECT_FLOAT_EQ(engine::RectOf(button.GetNode()).Height(), height);
        EXPECT_EQ(face.Color.ToHex(), resting);
        _app.Press(engine::MiddleOf(button.GetNode()));
        _app.Run(0.4);
        EXPECT_EQ(face.Color.ToHex(), pressed);
        EXPECT_FLOAT_EQ(face.GetNode().Scale.X, scale);
        _app.Release(engine::MiddleOf(button.GetNode()));
        engine::Destroy(button.GetNode());
    }
}

TEST_F(ButtonTest, InAMirroredWindowOnlyTheWayBackIsMirrored) {
    _screen.Scale.X = -1;
    const struct {
        const char* Name;
        bool IsMirrored;
    } cases[] = {{"kit/button", false}, {"kit/bar/back", true}, {"kit/bar/help", false}};
    for (const auto& [name, isMirrored] : cases) {
        SCOPED_TRACE(name);
        auto& button = Make<QuellAnimatedButton>(name);
        button.SetIcon(engine::Assets().Get<engine::Sprite>("icons/play.svg"));
        _app.Step();
        EXPECT_EQ(core::IsMirrored(*button.GetNode().Find("face/icon")), isMirrored);
    }
}

TEST_F(ButtonTest, MayDestroyItselfWhenTapped) {
    _button.OnClick.Add(_button, [this] { engine::Destroy(_button.GetNode()); });
    _app.Tap(_middle);
    _app.Run(0.5);
    EXPECT_EQ(_clicks, 1);
}

}  // namespace
}  // namespace ui
