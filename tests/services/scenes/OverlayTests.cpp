#include "core/RegisterTypes.h"
#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Image.h"
#include "engine/input/Button.h"
#include "engine/layout/CanvasScaler.h"
#include "engine/scene/Template.h"
#include "services/RegisterTypes.h"
#include "services/popups/PopUpsProvidersController.h"
#include "services/scenes/GlobalFade.h"
#include "tests/core/TestServices.h"
#include "ui/RegisterTypes.h"
#include "ui/sound/PlaybackController.h"
#include "ui/windows/InputLocker.h"

#include <gtest/gtest.h>

#include <string>

namespace services {
namespace {

// A screen with one button that counts its clicks, below the game's lock and fade.
class OverlayTest : public testing::Test {
protected:
    OverlayTest() {
        core::RegisterTypes();
        ui::RegisterTypes();
        RegisterTypes();
        engine::Node& screen = engine::Scenes().Top().Add("screen");
        screen.Add<engine::Rect>();
        screen.Add<engine::CanvasScaler>();
        engine::Node& button = screen.Add("button");
        button.Add<engine::Rect>().SizeDelta = {200, 100};
        button.Add<engine::Image>();
        button.Add<engine::Button>().OnClick.Add(button, [this] { ++_clicks; });
        _services.emplace();
        _locker = &Make<ui::InputLocker>("scenes/input_locker");
        _fade = &Make<GlobalFade>("scenes/global_fade");
        _app.Step();
    }
    template <class T>
    T& Make(const char* name) {
        T& made = *engine::Instantiate(*engine::FindTemplate(name), &engine::Scenes().Kept()).Get<T>();
        (*_services)->Bind(made);
        return made;
    }
    bool TapArrives() {
        const int before = _clicks;
        _app.Tap(engine::MiddleOf(*engine::Scenes().Find("screen/button")));
        return _clicks > before;
    }
    std::function<void()> Log(const char* text) {
        return [this, text] { _log += text; };
    }

    engine::TestApp _app;
    std::optional<core::TestServices> _services;
    ui::InputLocker* _locker;
    GlobalFade* _fade;
    int _clicks = 0;
    std::string _log;
};

TEST_F(OverlayTest, AScreenThatIsBeingLeftTakesNoPopupAlong) {
    auto& turns = (*_services)->Bind(std::make_unique<PopupTurns>());
    engine::Event<> news;
    int shown = 0;
    turns.Register(std::make_shared<PopupProvider>(
        PopupProvider{.Changed = news, .Show = [&](PopupPlace) { return ++shown > 0; }}));
    PopUpsProvidersController popups(PopupPlace::MainScreen);
    popups.Subscribe();
    news.Raise();
    EXPECT_EQ(shown, 1);
    auto lock = ui::InputLocker::Lock("a click that leads away");
    news.Raise();
    _fade->PlayShow();
    lock.Unlock();
    news.Raise();
    _app.Run(1);
    news.Raise();
    EXPECT_EQ(shown, 1);
    _fade->Hide();
    news.Raise();
    EXPECT_EQ(shown, 2);
}

TEST_F(OverlayTest, TouchesComeThroughAgainAfterTheLastUnlock) {
    EXPECT_TRUE(TapArrives());
    auto first = ui::InputLocker::Lock("first");
    auto second = ui::InputLocker::Lock("second");
    EXPECT_FALSE(TapArrives());
    first.Unlock();
    first.Unlock();  // once more takes nobody else's
    EXPECT_FALSE(first.IsActiveLock());
    EXPECT_TRUE(second.IsActiveLock());
    EXPECT_FALSE(TapArrives());
    second.Unlock();
    EXPECT_TRUE(TapArrives());

    auto third = ui::InputLocker::Lock("third");
    ui::InputLocker::UnlockAll();
    EXPECT_FALSE(third.IsActiveLock());
    EXPECT_TRUE(TapArrives());
}

TEST_F(OverlayTest, WhatKeepsTouchesAwayEndsByItselfAndSaysWhatNeverCame) {
    engine::Log().Silent = true;
    engine::Log().Message.Add(engine::App::Current(),
        [this](engine::LogKind, const std::string& text, const std::string&) { _log += text; });
    auto click = ui::InputLocker::Lock("a click without an end");
    const auto star = ui::InputLocker::Hold("a star that never lands", 8);
    _app.Run(6);
    EXPECT_FALSE(click.IsActiveLock());
    EXPECT_FALSE(TapArrives());
    _app.Run(3);
    EXPECT_TRUE(TapArrives());
    EXPECT_NE(_log.find("a click without an end"), _log.npos);
    EXPECT_NE(_log.find("a star that never lands"), _log.npos);
}

TEST_F(OverlayTest, ALockedClickActsAfterItsSoundAndNeverBlocksForEver) {
    ui::Playback().AddSettings(engine::Assets().Get<ui::SoundEngineSettingsScriptable>("sounds/game"));
    const auto click = [this] { ui::LockedClick(*_locker, "test", Log("done ")); };
    click();
    EXPECT_FALSE(TapArrives());
    EXPECT_EQ(_log, "");
    _app.Run(1);
    EXPECT_EQ(_log, "done ");
    EXPECT_TRUE(TapArrives());

    click();
    click();  // a second finger
    _app.Run(1);
    EXPECT_EQ(_log, "done done ");

    click();
    ui::Playback().StopAllSounds();  // nobody reports the end of a stopped sound
    _app.Run(1);
    EXPECT_TRUE(TapArrives());
}

TEST_F(OverlayTest, TheFadeKeepsItsOrderHoweverItIsInterrupted) {
    const struct {
        const char* Name;
        std::function<void()> Do;
        FadeState State;    // at once
        const char* Log;    // at once
        const char* Later;  // after half a second
    } steps[] = {
        {"covers", [&] { _fade->PlayShow(Log("a")); }, FadeState::Showing, "", "a"},
        {"is there already", [&] { _fade->PlayShow(Log("b")); }, FadeState::Shown, "b", "b"},
        {"opens and is asked twice",
            [&] {
                _fade->PlayHide(Log("c"));
                _fade->PlayHide(Log("d"));
            },
            FadeState::Hiding,
            "",
            "cd"},
        {"turns back on its way",
            [&] {
                _fade->PlayShow(Log("e"));
                _app.Step(0.1);
                _fade->PlayHide(Log("f"));
            },
            FadeState::Hiding,
            "e",
            "ef"},
        {"is taken away while it comes",
            [&] {
                _fade->PlayShow(Log("g"));
                _app.Step(0.1);
                _fade->Hide();
            },
            FadeState::Hidden,
            "g",
            "g"},
    };
    for (const auto& step : steps) {
        SCOPED_TRACE(step.Name);
        _log.clear();
        step.Do();
        EXPECT_EQ(_fade->State(), step.State);
        EXPECT_EQ(_log, step.Log);
        _app.Run(0.5);
        EXPECT_EQ(_log, step.Later);
        EXPECT_EQ(TapArrives(), _fade->State() == FadeState::Hidden);
    }
}

}  // namespace
}  // namespace services
