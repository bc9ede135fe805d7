#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/input/Button.h"
#include "engine/net/Reachability.h"
#include "engine/scene/Scenes.h"
#include "tests/shell/StartedGame.h"
#include "ui/windows/WindowsManager.h"

#include <gtest/gtest.h>

#include <vector>

namespace shell {
namespace {

/// Taps, turns and goes away as it comes, often before the game has finished the last thing.
class RestlessPlayer {
public:
    RestlessPlayer(StartedGame& game, std::uint64_t seed) : _game(game), _chance(seed) {}

    void DoSomething() {
        const int what = _chance.Int(0, 20);
        if (what < 11) {
            TapAButton();
        } else if (what < 14) {
            const engine::Vec2 size = engine::Device().Size() / engine::Device().Scale();
            Trail += "tap ";
            _game.App.Tap({_chance.Range(0, size.X), _chance.Range(0, size.Y)});
        } else if (what < 16) {
            Trail += "back ";
            _game.App.Back();
            _game.App.Step();
            _game.App.Device().SetBackground(false);  // on the menu it has left the game
        } else if (what == 16) {
            Trail += "turn ";
            _game.App.Device().Turn();
        } else if (what == 17) {
            Trail += "away ";
            _game.App.Background(_chance.Range(1, 100));
        } else if (what == 18) {
            Trail += "network ";
            engine::SetReachability(_chance.Int(0, 2) ? engine::Reach::None : engine::Reach::Local);
        }
        _game.App.Run(_chance.Int(0, 3) ? 0.05 : _chance.Range(0.2f, 3));
    }
    std::string Trail;

private:
    void TapAButton() {
        std::vector<const engine::Node*> buttons;
        for (engine::Node* top : {&engine::Scenes().Top(), &engine::Scenes().Kept()}) Find(*top, buttons);
        if (buttons.empty()) return;
        const engine::Node& button = *buttons[_chance.Int(0, static_cast<int>(buttons.size()))];
        Trail += button.Name + " ";
        _game.App.Tap(engine::MiddleOf(button));  // or whatever lies above it
    }
    static void Find(const engine::Node& node, std::vector<const engine::Node*>& buttons) {
        if (!node.Active()) return;
        if (node.Get<engine::Button>()) buttons.push_back(&node);
        for (const auto& child : node.Children()) Find(*child, buttons);
    }

    StartedGame& _game;
    engine::RandomSource _chance;
};

TEST(AnyPlay, WhateverAPlayerDoesTheGameGoesOn) {
    std::uint64_t seed = 0;
    for (const char* device : {"phone", "narrow", "tablet"}) {
        SCOPED_TRACE(device);
        StartedGame game({.Device = device, .Seed = ++seed});
        engine::Log().Silent = true;
        RestlessPlayer player(game, seed);
        engine::Log().Message.Add(
            engine::App::Current(), [&](engine::LogKind kind, const std::string& text, const std::string&) {
                EXPECT_NE(kind, engine::LogKind::Error) << text << "\nafter: " << player.Trail;
            });
        game.App.Run(3);
        int deafFor = 0;  // steps in which no window took input; ads and the like take a while
        for (int step = 0; step < 300 && deafFor < 60; ++step) {
            player.DoSomething();
            const auto& windows = game.Get<ui::IWindowsManager>();
            const bool hears = windows.GetTop() && windows.TakesPresses();
            deafFor = hears ? 0 : deafFor + 1;
        }
        EXPECT_LT(deafFor, 60) << "no window takes input any more after: " << player.Trail;
    }
}

}  // namespace
}  // namespace shell
