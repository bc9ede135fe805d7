#include "screens/rateus/FeedbackWindow.h"

#include "engine/input/ScrollView.h"
#include "engine/text/TextInput.h"
#include "services/rateus/RateUsController.h"
#include "tests/screens/ScreenTest.h"

#include <gtest/gtest.h>

#include <utility>

namespace screens {
namespace {

TEST(FeedbackWindow, TheKeyboardOnlyMovesTheLetterUp) {
    ScreenApp screen;
    screen.Services->Bind(std::make_unique<services::RateUsController>(services::RateUsConfig{}, nullptr));
    screen.Windows->Open<FeedbackWindowController>({.IsPopup = true});
    screen.App.Run(1);
    const engine::Node& panel = *engine::FindShown("rate_us_feedback/safe/place/panel");
    const float before = engine::MiddleOf(panel).Y;
    float now = before;
    screen.App.Tap("panel/field");
    for (int frame = 0; frame < 30; ++frame, screen.App.Step()) {
        const float last = std::exchange(now, engine::MiddleOf(panel).Y);
        ASSERT_GE(now, last - 0.1f) << "frame " << frame;
    }
    EXPECT_GT(now, before + 50);
}

TEST(FeedbackWindow, TheBarBesideALongLetterMovesItAndNotTheCaret) {
    ScreenApp screen;
    screen.Services->Bind(std::make_unique<services::RateUsController>(services::RateUsConfig{}, nullptr));
    screen.Windows->Open<FeedbackWindowController>({.IsPopup = true});
    screen.App.Run(1);
    const engine::Node& field = *engine::FindShown("panel/field");
    auto& letter = *field.Get<engine::TextInput>();
    std::string lines;
    for (int line = 0; line < 40; ++line) lines += "Dear makers\n";
    letter.SetValue(lines);
    letter.SetCaret(0);
    screen.App.Run(0.5);
    const auto& view = *field.Find("view")->Get<engine::ScrollView>();
    const float before = view.Position().Y;
    screen.App.Tap("field/bar");
    screen.App.Run(0.5);
    EXPECT_LT(view.Position().Y, before - 0.3f);
    EXPECT_EQ(letter.Caret(), 0u);
}

TEST(FeedbackWindow, ItsTextsDecideWhetherItIsMirrored) {
    const struct {
        const char *Game, *Texts;
        float Scale;
    } cases[] = {{"en", "ar", -1}, {"ar", "fr", 1}, {"ar", "ar", -1}};
    for (const auto& [game, texts, scale] : cases) {
        SCOPED_TRACE(std::string(texts) + " in a game in " + game);
        ScreenApp screen({.Language = game});
        screen.Services->Bind(
            std::make_unique<services::RateUsController>(services::RateUsConfig{}, nullptr));
        const auto& window = screen.Windows->GetController<FeedbackWindowController>()->GetNode();
        window.Get<core::FeatureScope>()->Use(
            std::make_shared<core::FeatureContent>(core::FeatureContent{.Language = texts}));
        screen.Windows->Open<FeedbackWindowController>({.IsPopup = true});
        EXPECT_EQ(window.Scale.X, scale);
    }
}

}  // namespace
}  // namespace screens
