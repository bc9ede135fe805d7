#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Image.h"
#include "engine/layout/LayoutElement.h"
#include "gallery/ui/NoteWindow.h"
#include "tests/ui/popups/WindowsTest.h"
#include "ui/popups/LoadingScreen.h"
#include "ui/popups/QuellPopup.h"
#include "ui/popups/ToastController.h"
#include "ui/themes/ThemeManager.h"

namespace ui {
namespace {

class PopupTest : public WindowsTest {
protected:
    QuellPopupData Question() {
        return {.TitleKey = "restart_popup_title"_text,
            .TextKey = "restart_popup_body"_text,
            .ScreenId = "restart",
            .Button1Data = {"common_ok"_text, Tell("ok")},
            .Button2Data = {{"common_cancel"_text, [this] { _manager->Back(nullptr); }}}};
    }
    QuellPopupController& Ask(QuellPopupData data) {
        auto& popup = *_manager->Open<QuellPopupController>(std::move(data), {.IsPopup = true});
        _app.Run(0.5);
        return popup;
    }
};

TEST_F(PopupTest, AsksAndClosesWhenItsActionsSaySo) {
    _manager->Open<LoadingScreen>(QuellLoadingScreenData());
    QuellPopupController& popup = Ask(Question());
    Ask({.TitleKey = "common_ok"_text, .ScreenId = "another"});
    EXPECT_EQ(popup.ScreenId(), "restart") << "it keeps its message while it is open";
    EXPECT_EQ(TextOf("panel/title"), "Start over?");
    EXPECT_EQ(TextOf("second/face/lines/text"), "Cancel");
    _app.Tap("panel/buttons/first");
    _app.Back();
    EXPECT_EQ(TakeStory(), "ok ok") << "the back key does what the first button does";
    _app.Tap("panel/buttons/second");
    _app.Run(0.5);
    EXPECT_EQ(_manager->GetTop()->ScreenId(), "loading_screen");
    EXPECT_EQ(engine::FindShown("popup"), nullptr);

    auto message = Question();
    message.Button2Data->ButtonClick = Tell("no");
    Ask(message);
    _app.Tap("panel/buttons/first");
    _app.Tap("panel/buttons/second");
    _app.Run(0.5);
    EXPECT_EQ(TakeStory(), "ok no") << "nothing is left of the first time";
    EXPECT_EQ(_manager->GetTop()->ScreenId(), "restart");
    _manager->Back(nullptr);
    _app.Run(0.5);

    message.Button2Data.reset();
    message.BackButtonClick = Callback();
    Ask(message);
    EXPECT_EQ(engine::FindShown("buttons/second"), nullptr);
    _app.Back();
    EXPECT_EQ(TakeStory(), "") << "a back key without an action";
    EXPECT_EQ(_manager->GetTop()->ScreenId(), "restart");
}

TEST_F(PopupTest, GrowsInPlaceAndIsWholeAgainHoweverItsAnimationsEnd) {
    Ask(Question());
    const engine::Node& veil = *engine::FindShown("popup/veil");
    const engine::Node& middle = *engine::FindShown("popup/middle");
    const auto look = [&] {
        return std::array{
            veil.Get<engine::Image>()->Color.A, middle.Get<engine::CanvasGroup>()->Alpha, middle.Scale.X};
    };
    const auto rest = look();
    EXPECT_NEAR(rest[0], 0.58, 0.01);
    EXPECT_FLOAT_EQ(rest[2], 1);
    for (const double shownFor : {0.5, 0.1}) {
        _manager->Back(nullptr);
        _app.Run(0.1);
        EXPECT_LT(look()[1], 1) << "on its way out";
        _app.Run(0.2);
        EXPECT_EQ(look(), rest);
        _manager->Open<QuellPopupController>(Question(), {.IsPopup = true});
        EXPECT_FLOAT_EQ(look()[2], 0.785f);
        _app.Run(shownFor);
    }
    _app.Run(0.5);
    _manager->Back(nullptr);
    _app.Run(0.5);
    Themes().SetTheme(1);
    Ask(Question());
    EXPECT_NEAR(look()[0], 0.7, 0.01) << "the evening dims more";
}

TEST_F(PopupTest, LeavesNoButtonOfTheWindowBelowHalfCovered) {
    auto& window = *_manager->Open<LoadingScreen>(QuellLoadingScreenData());
    engine::Node& button = engine::Instantiate(*engine::FindTemplate("kit/button"), &window.GetNode());
    engine::RectOf(button).Pos.Y = -170;
    Ask(Question());
    const engine::Node& panel = *engine::FindShown("popup/middle/panel");
    const auto low = [](const engine::Node& node) { return engine::RectOf(node).WorldCorners()[0].Y; };
    const auto high = [](const engine::Node& node) { return engine::RectOf(node).WorldCorners()[1].Y; };
    int clear = 0, hidden = 0;
    for (float height = 250; height <= 450; height += 25) {
        SCOPED_TRACE(height);
        panel.Get<engine::LayoutElement>()->Preferred.Y = height;
        _app.Run(0.1);
        const bool isClear = low(panel) > high(button), isHidden = low(panel) < low(button);
        EXPECT_TRUE(isClear || isHidden);
        clear += isClear;
        hidden += isHidden;
    }
    EXPECT_GT(clear, 2);
    EXPECT_GT(hidden, 2);
}

TEST_F(PopupTest, AQuestionThatIsPastStepsAside) {
    _manager->Open<LoadingScreen>(QuellLoadingScreenData());
    Ask(Question());
    _manager->Open<gallery::NoteWindow>("restart_popup_body"_text, {.IsPopup = true});
    auto newer = Question();
    newer.TitleKey = "common_done"_text;
    Ask(newer);
    EXPECT_EQ(TextOf("panel/title"), "Done");
    _manager->Back(nullptr);
    _app.Run(0.5);
    EXPECT_EQ(_manager->GetTop()->ScreenId(), "note");
    _app.Tap("note_window/middle/panel/done");
    _app.Run(1);
    EXPECT_EQ(_manager->GetTop()->ScreenId(), "loading_screen");
}

TEST_F(PopupTest, ALoadingScreenTellsItsOpenerOfEachStep) {
    _manager->Open<gallery::NoteWindow>("restart_popup_body"_text);
    QuellLoadingScreenData data{
        Tell("back"), Tell("close"), Tell("show"), Tell("subscribe"), Tell("unsubscribe")};
    _manager->Open<LoadingScreen>(data);
    _app.Run(0.2);
    EXPECT_EQ(TakeStory(), "show subscribe");
    Ask(Question());
    _manager->Back(nullptr);
    _app.Run(0.5);
    EXPECT_EQ(TakeStory(), "unsubscribe subscribe") << "below a question it stays shown";
    _app.Back();
    _app.Run(0.2);
    EXPECT_EQ(TakeStory(), "unsubscribe close back");
    EXPECT_EQ(_manager->GetTop()->ScreenId(), "note");
    data.NeedBackInvokeOnBackButtonClick = false;
    _manager->Open<LoadingScreen>(data);
    _app.Run(0.2);
    TakeStory();
    _app.Tap("loading_screen/safe/back");
    _app.Run(0.2);
    EXPECT_EQ(TakeStory(), "back");
    EXPECT_EQ(_manager->GetTop()->ScreenId(), "loading_screen") << "its opener closes it";
}

TEST_F(PopupTest, AToastSlidesInAndLeavesAfterItsTimeOrByItsCross) {
    engine::Node& node = engine::Instantiate(*engine::FindTemplate("popups/toast"), &_screen);
    auto& toast = *node.Get<ToastController>();
    const engine::Rect& rect = engine::RectOf(node);
    const float rest = rect.Pos.Y;
    const auto show = [&] {
        toast.ShowFor(5, "um_no_internet_popup_title"_text, "um_no_internet_popup_text"_text);
    };
    show();
    EXPECT_EQ(rect.Pos.Y, rest + 142);
    _app.Run(0.15);
    EXPECT_GT(rect.Pos.Y, rest);
    toast.PlayHide();
    _app.Run(0.4);
    EXPECT_FALSE(node.Active()) << "the hide cuts the show short";
    show();
    _app.Run(2);
    show();  // the next message has its whole time
    _app.Run(4.9);
    EXPECT_EQ(rect.Pos.Y, rest);
    EXPECT_GT(rect.Height(), 90) << "as high as its texts";
    _app.Run(0.5);
    EXPECT_FALSE(node.Active());
    show();
    _app.Run(0.5);
    _app.Tap("toast/card/close");
    _app.Run(0.4);
    EXPECT_FALSE(node.Active());
}

TEST_F(PopupTest, AToastSaysWhatAFeatureWantsInItsColors) {
    engine::Node& node = engine::Instantiate(*engine::FindTemplate("popups/toast"), &_screen);
    auto& toast = *node.Get<ToastController>();
    const auto& card = *node.Find("card")->Get<engine::Image>();
    const auto feature = std::make_shared<core::FeatureContent>();
    feature->Colors["toast_background"]["day"] = engine::Color{1, 0, 0, 1};

    toast.PlayShow({"Mara", "12", Tell("cross"), feature}, Tell("shown"));
    _app.Run(0.2);
    EXPECT_EQ(TakeStory(), "");
    _app.Run(0.2);
    EXPECT_EQ(TakeStory(), "shown");
    EXPECT_EQ(TextOf("texts/title"), "Mara");
    EXPECT_EQ(TextOf("texts/description"), "12");
    EXPECT_EQ(card.Color.ToHex(), "#FF0000");
    _app.Tap("toast/card/close");
    _app.Run(10);
    EXPECT_EQ(TakeStory(), "cross");
    EXPECT_TRUE(node.Active()) << "whoever shows it hides it";

    toast.PlayHide(Tell("gone"));
    _app.Run(0.1);
    toast.PlayShow({"Mara", "13"}, Tell("shown"), false);
    EXPECT_EQ(TakeStory(), "shown") << "at once, and the other one never went";
    EXPECT_EQ(node.Get<engine::CanvasGroup>()->Alpha, 1);
    EXPECT_NE(card.Color.ToHex(), "#FF0000");
    toast.PlayHide([&] { toast.PlayShow({"Mara", "14"}, {}, false); }, false);
    EXPECT_TRUE(node.Active()) << "the next message";
    _app.Tap("toast/card/close");
    _app.Run(0.4);
    EXPECT_FALSE(node.Active()) << "a cross without a function";
}

}  // namespace
}  // namespace ui
