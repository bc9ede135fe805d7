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
    EXPECT_EQ(_face.Color.ToHex(), "#1A63C4");
    _app.Press(_middle);
    _app.Run(0.05);
    const float half = _face.GetNode().Scale.X;
    EXPECT_TRUE(half < 1 && half > 0.96f) << half;
    _app.Run(0.2);
    EXPECT_FLOAT_EQ(_face.GetNode().Scale.X, 0.96f);
    EXPECT_FLOAT_EQ(_face.Color.A, 0.8f);
    EXPECT_EQ(_clicks, 0);
    _app.Release(_middle);
    EXPECT_EQ(_clicks, 1);
    _app.Run(0.35);
    EXPECT_FLOAT_EQ(_face.GetNode().Scale.X, 1);
    EXPECT_EQ(_face.Color.ToHex(), "#1A63C4");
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

TEST_F(ButtonTest, MayDestroyItselfWhenTapped) {
    _button.OnClick.Add(_button, [this] { engine::Destroy(_button.GetNode()); });
    _app.Tap(_middle);
    _app.Run(0.5);
    EXPECT_EQ(_clicks, 1);
}

}  // namespace
}  // namespace ui
