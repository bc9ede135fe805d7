#include "screens/rateus/FeedbackWindow.h"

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
