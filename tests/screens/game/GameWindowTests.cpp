#include "engine/debug/Screenshot.h"
#include "engine/draw/CanvasGroup.h"
#include "screens/game/AppearingContent.h"
#include "tests/screens/game/PlayedWindow.h"

#include <gtest/gtest.h>

namespace screens {
namespace {

bool IsShown(std::string_view path) {
    return engine::FindShown(path) != nullptr;
}
std::string TextOf(std::string_view path) {
    const engine::Node* node = engine::FindShown(path);
    return node ? node->Get<engine::Label>()->Text : "(not shown)";
}

TEST(GameWindow, ALevelIsPlayedToItsEndByTouches) {
    for (const auto& [device, isLandscape] :
        {std::pair{"phone", false}, {"narrow", false}, {"tablet", false}, {"tablet", true}}) {
        SCOPED_TRACE(device);
        PlayedWindow play({.App = {.Device = device, .IsLandscape = isLandscape}});
        EXPECT_EQ(play.Modes.Told(), "started;");
        const engine::Rect& counter = engine::RectOf(*engine::FindShown("counter"));
        const float width = counter.Width();
        for (int left = 15; left > 0; --left) {
            EXPECT_EQ(TextOf("counter/number"), std::to_string(left));
            EXPECT_EQ(counter.Width(), width) << "with one digit, too";
            play.TapArrow(play.Find(true));
            play.App.Run(0.1);
        }
        EXPECT_EQ(play.Modes.Told(), "completed;");
        play.App.Run(1.1);
        EXPECT_TRUE(play.Window->IsOnScreen()) << "the dots are still going";
        play.App.Run(0.6);
        EXPECT_FALSE(play.Window->IsOnScreen());
        EXPECT_EQ(play.Modes.Told(), "won;");
    }
}

TEST(GameWindow, TouchesCountOnceHeartsAndButtonsHaveCome) {
    for (const char* device : {"phone", "narrow", "tablet"}) {
        SCOPED_TRACE(device);
        PlayedWindow play({.App = {.Device = device}, .Wait = 0});
        const int free = play.Find(true);
        for (; !play.Window->IsSubscribed(); play.App.Step()) {
            play.TapArrow(free);
            ASSERT_TRUE(play.Board().Rules()->IsOnField(free));
            ASSERT_LT(engine::Clock().Time, 2);
        }
        EXPECT_TRUE(IsShown("lives/3/full"));
        play.TapArrow(free);
        EXPECT_FALSE(play.Board().Rules()->IsOnField(free));
        play.App.Tap("boosters/hint");
        EXPECT_EQ(play.Save.HintsUsed(), 1);
    }
}

TEST(GameWindow, TheCounterGrowsFromItsMiddle) {
    PlayedWindow play({.Wait = 0});
    const engine::Node& counter = *engine::FindShown("stats/counter");
    while (counter.Scale.X == 1) play.App.Step();
    const engine::Vec2 middle = engine::MiddleOf(counter);
    play.App.Run(0.1);
    EXPECT_GT(counter.Scale.X, 1);
    EXPECT_NEAR((engine::MiddleOf(counter) - middle).Length(), 0, 0.1);
}

TEST(GameWindow, APartMayFadeInWithoutGrowing) {
    PlayedWindow play({.Wait = 0});
    engine::Node& part = engine::FindShown("lives")->Parent()->Add("part");
    part.Add<engine::Rect>();
    auto& element = part.Add<GameWindowFadeInAnimatedElement>();
    element.Prepare();
    const float& alpha = part.Get<engine::CanvasGroup>()->Alpha;
    EXPECT_EQ(alpha, 0);
    element.AnimateAppear();
    play.App.Run(0.15);
    EXPECT_NEAR(alpha, 0.41, 0.02);
    EXPECT_EQ(part.Scale.X, 1);
    play.App.Run(0.2);
    EXPECT_EQ(alpha, 1);
}

TEST(GameWindow, TheSheetStaysLitWhileTheEveningFadesAroundIt) {
    PlayedWindow play;
    ui::Themes().ShowTheme("evening");
    for (int left = 15; left > 0; --left) play.TapArrow(play.Find(true));
    const engine::Vec2 hearts = engine::MiddleOf(*engine::FindShown("lives")) * engine::Device().Scale();
    play.App.Run(0.5);
    int darkest = 255;
    for (; play.Window->IsOnScreen(); play.App.Step()) {
        const engine::Pixels seen = engine::TakeScreenshot();
        const auto besideHearts = seen.At(seen.Width / 2, seen.Height - static_cast<int>(hearts.Y));
        darkest = std::min(darkest, static_cast<int>(besideHearts & 0xFF));
    }
    EXPECT_GT(darkest, 0xE0);
}

TEST(GameWindow, NothingFlashesBeforeTheNextScreen) {
    for (const bool isWon : {true, false}) {
        SCOPED_TRACE(isWon ? "won" : "lost");
        PlayedWindow play;
        for (int left = isWon ? 15 : 0; left > 0; --left) play.TapArrow(play.Find(true));
        if (!isWon) play.Window->CloseLevel();
        std::uint32_t corner = 0;
        for (; play.Window->IsOnScreen(); play.App.Step()) corner = engine::TakeScreenshot().At(0, 0);
        EXPECT_EQ(engine::TakeScreenshot().At(0, 0), corner);
    }
}

TEST(GameWindow, AMistakeBreaksAHeartOnce) {
    PlayedWindow play;
    const int arrow = play.Find(false);
    play.TapArrow(arrow);
    play.App.Run(0.1);
    EXPECT_TRUE(IsShown("game_window/error_effect"));
    play.App.Run(0.25);
    EXPECT_FALSE(IsShown("game_window/error_effect"));
    EXPECT_TRUE(IsShown("lives/3/full")) << "it is still shaking";
    play.App.Run(0.4);
    EXPECT_FALSE(IsShown("lives/3/full"));
    EXPECT_TRUE(IsShown("lives/3/empty"));

    play.TapArrow(arrow);
    play.App.Run(0.1);
    EXPECT_FALSE(IsShown("game_window/error_effect")) << "the same mistake again costs nothing";
    play.App.Run(1);
    EXPECT_TRUE(IsShown("lives/2/full"));
}

TEST(GameWindow, ASecondChanceBringsTheHeartsBack) {
    PlayedWindow play;
    for (int i = 0; i < 3; ++i) {
        play.TapArrow(play.Find(false));
        play.App.Run(0.7);
    }
    EXPECT_EQ(play.Modes.Told(), "started;failed;");
    EXPECT_FALSE(IsShown("lives/1/full"));
    // The offer covers the window and goes again.
    play.Window->Unsubscribe();
    play.Save.SecondChanceUsed(3);
    play.Window->Subscribe();
    play.Window->ContinueGame();
    play.App.Run(1.1);
    for (const char* heart : {"lives/1", "lives/2", "lives/3"}) {
        EXPECT_TRUE(IsShown(std::string(heart) + "/full"));
        EXPECT_FALSE(IsShown(std::string(heart) + "/empty"));
    }
}

TEST(GameWindow, GuideLinesGoOffWithTheNextArrow) {
    PlayedWindow play;
    play.App.Tap("boosters/guides");
    EXPECT_TRUE(play.GridToggle().IsOn());
    EXPECT_EQ(play.Save.GridSwitches(), 1);
    play.TapArrow(play.Find(true));
    EXPECT_FALSE(play.GridToggle().IsOn());
    for (const bool isOn : {true, false}) {
        play.App.Run(0.4);
        play.App.Tap("boosters/guides");
        EXPECT_EQ(play.GridToggle().IsOn(), isOn);
    }
}

TEST(GameWindow, AHintCostsOneOnlyWhenItShowsSomething) {
    const struct {
        const char* Name;
        bool HasAds;
        std::uint32_t Hints, HintsAfter;
        int Shown;
    } cases[] = {
        {"one of two", true, 2, 1, 1},
        {"free without ads", false, 2, 2, 1},
        {"free without ads and without hints", false, 0, 0, 1},
    };
    for (const auto& [name, hasAds, hints, hintsAfter, shown] : cases) {
        SCOPED_TRACE(name);
        PlayedWindow play({.Wait = 0});
        play.Settings.SetIsAdsEnabled(hasAds);
        play.Profile.SetHintsCount(hints);
        play.App.Run(5);
        EXPECT_EQ(IsShown("hint/face/badge"), hasAds);
        play.App.Tap("boosters/hint");
        play.App.Tap("boosters/hint");  // a double tap counts once
        EXPECT_EQ(play.Profile.HintsCount(), hintsAfter);
        EXPECT_EQ(play.Save.HintsUsed(), shown);
    }
}

TEST(GameWindow, TheHintButtonRestsWhileEveryFreeArrowIsHinted) {
    PlayedWindow play;
    play.Settings.SetIsAdsEnabled(false);
    const auto free = play.Board().GetReleasableArrows();
    for (std::size_t i = 0; i < free.size(); ++i) {
        EXPECT_TRUE(play.Hint().Interactable());
        play.App.Tap("boosters/hint");
        play.App.Run(0.7);
    }
    EXPECT_FALSE(play.Hint().Interactable());
    // One that frees another.
    for (const int arrow : free) play.TapArrow(arrow);
    EXPECT_TRUE(play.Hint().Interactable());
}

TEST(GameWindow, TimeCountsWhileTheWindowIsOnTop) {
    PlayedWindow play;
    const float start = play.Modes.InPlay->LevelTime;
    play.App.Run(3);
    EXPECT_NEAR(play.Modes.InPlay->LevelTime, start + 3, 1);

    play.AppController.AppStateChanged.Raise(platform::QuellAppState::background);
    play.App.Run(10);
    play.AppController.AppStateChanged.Raise(platform::QuellAppState::foreground);
    play.App.Run(2);
    EXPECT_NEAR(play.Modes.InPlay->LevelTime, start + 5, 1.1f);

    // Something lies over the window, and the game is left and taken up again.
    play.Window->Unsubscribe();
    const float covered = play.Modes.InPlay->LevelTime;
    play.AppController.AppStateChanged.Raise(platform::QuellAppState::background);
    play.AppController.AppStateChanged.Raise(platform::QuellAppState::foreground);
    play.App.Run(10);
    EXPECT_FLOAT_EQ(play.Modes.InPlay->LevelTime, covered);
}

TEST(GameWindow, BackLeavesOnceTheClickWasHeard) {
    for (const bool byKey : {false, true}) {
        PlayedWindow play;
        play.Modes.Told();
        if (byKey) {
            play.App.Back();
        } else {
            play.App.Tap("nav_bar/left/leftArrowBack");
        }
        EXPECT_EQ(play.Modes.Told(), "");
        play.App.Run(0.2);
        EXPECT_EQ(play.Modes.Told(), "back;");
        const std::uint32_t played = play.Time.Seconds();
        play.App.Run(2);
        EXPECT_EQ(play.Time.Seconds(), played) << "the next screen isn't the level";
    }
}

// ---- Lessons

TEST(GameWindow, TheFirstLevelShowsHowToTap) {
    PlayedWindow play({.LevelsCompleted = 0});
    play.App.Run(1);
    EXPECT_TRUE(IsShown("tutorial/hand"));
    EXPECT_TRUE(IsShown("tutorial/tooltip"));
    EXPECT_FALSE(IsShown("left/leftArrowBack"));
    EXPECT_FALSE(IsShown("sheet/boosters"));
    play.App.Back();
    play.App.Run(0.5);
    EXPECT_EQ(play.Modes.Told(), "started;") << "nobody leaves the first level";

    play.TapArrow(play.Find(false));
    play.App.Run(0.5);
    EXPECT_TRUE(IsShown("tutorial/hand"));
    play.TapArrow(play.Find(true));
    play.App.Run(0.5);
    EXPECT_FALSE(IsShown("tutorial/hand"));
    EXPECT_FALSE(IsShown("tutorial/tooltip"));
}

TEST(GameWindow, BoostersLieWholeOnTheScreenAndBesideTheSheetOfATurnedTablet) {
    for (const char* device : {"phone", "narrow", "tablet", "small_tablet"}) {
        SCOPED_TRACE(device);
        PlayedWindow play({.App = {.Device = device}});
        const bool isTablet = std::string_view(device).ends_with("tablet");
        if (isTablet) {
            play.App.Device().Turn();
            play.App.Run(1);
            // There and back again before the next frame, as while the game is in the background.
            play.App.Device().Turn();
            play.App.Device().Turn();
        }
        play.App.Run(2);
        const auto placeOf = [](std::string_view path) {
            const engine::Node& node = *engine::FindShown(path);
            const engine::Box box = engine::RectOf(node).Box();
            return std::pair(engine::WorldToScreen(node.ToWorld({box.Min().X, 0})).X,
                engine::WorldToScreen(node.ToWorld({box.Max().X, 0})).X);
        };
        const auto hint = placeOf("boosters/hint"), guides = placeOf("boosters/guides");
        EXPECT_GE(hint.first, 0);
        EXPECT_LE(guides.second, play.App.Device().Size().X);
        if (!isTablet) continue;
        const auto sheet = placeOf("content/sheet");
        EXPECT_LT(hint.second, sheet.first);
        EXPECT_GT(guides.first, sheet.second);
    }
}

TEST(GameWindow, ALessonStaysBelowTheBoardWhenItIsDraggedOrATabletIsTurned) {
    PlayedWindow play({.App = {.Device = "tablet"}, .LevelsCompleted = 0});
    const auto gap = [&] {
        play.App.Run(3);
        const engine::Node& tooltip = *engine::FindShown("tutorial/tooltip");
        const engine::Vec2 top = tooltip.ToWorld({0, engine::RectOf(tooltip).Box().Max().Y});
        return engine::WorldToScreen(play.Board().GetLowestPartOnGrid()).Y - engine::WorldToScreen(top).Y;
    };
    const float upright = gap();
    play.App.Drag({400, 500}, {400, 600});
    EXPECT_NEAR(gap(), upright, 8);
    play.App.Device().Turn();
    EXPECT_NEAR(gap(), upright, 2);
}

TEST(GameWindow, HowToZoomIsShownInOneLevelUntilThePlayerDoesAnything) {
    const auto pinch = [](auto& app) { app.Pinch({187, 400}, 100, 160); };
    const auto drag = [](auto& app) { app.Drag({187, 400}, {187, 500}); };
    const auto tapBoard = [](auto& app) { app.Tap(engine::Vec2{187, 400}); };
    const auto tapHint = [](auto& app) { app.Tap("boosters/hint"); };
    const auto tapGuides = [](auto& app) { app.Tap("boosters/guides"); };
    const auto tapWords = [](auto& app) { app.Tap("tutorial/tooltip"); };
    const std::pair<const char*, std::function<void(engine::TestApp&)>> cases[] = {
        {"pinch", pinch},
        {"drag", drag},
        {"tap on the board", tapBoard},
        {"hint", tapHint},
        {"guides", tapGuides},
        {"tap on the words", tapWords},
    };
    for (const auto& [name, act] : cases) {
        SCOPED_TRACE(name);
        PlayedWindow play({.LevelsCompleted = 5});
        EXPECT_TRUE(IsShown("tutorial/left_hand") && IsShown("tutorial/right_hand"));
        EXPECT_TRUE(IsShown("left/leftArrowBack"));
        EXPECT_FALSE(play.Profile.IsZoomTutorialCompleted());
        act(play.App);
        play.App.Run(0.5);
        EXPECT_TRUE(play.Profile.IsZoomTutorialCompleted());
        EXPECT_FALSE(IsShown("tutorial/left_hand") || IsShown("tutorial/tooltip"));
        play.Window->Unsubscribe();
        play.Window->Subscribe();
        EXPECT_FALSE(IsShown("tutorial/tooltip")) << "once is enough";
    }
    const PlayedWindow later({.LevelsCompleted = 6});
    EXPECT_FALSE(IsShown("tutorial/tooltip"));
    EXPECT_TRUE(later.Profile.IsZoomTutorialCompleted()) << "some events wait for that";
}

}  // namespace
}  // namespace screens
