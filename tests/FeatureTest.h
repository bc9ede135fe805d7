#pragma once

#include "engine/base/Singletons.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"
#include "engine/net/LocalServers.h"
#include "engine/run/Tasks.h"
#include "servers/AllServers.h"
#include "tests/TempFolder.h"
#include "tests/shell/StartedGame.h"

#include <gtest/gtest.h>

#include <optional>
#include <sstream>
#include <string>
#include <vector>

constexpr double OneHour = 3600, OneDay = 24 * OneHour;  // seconds

/// A test of a feature in the real game. It has its own local servers, a clock that stands still between two
/// calls, and the log of events for the makers. What the player has saved stays after a restart.
///
///   struct Tournaments : FeatureTest { ... };
///   TEST_F(Tournaments, ...) {
///       Start();
///       EXPECT_EQ(Play("tap @start"), "");
///       Settle();
///       EXPECT_EQ(NewEvents(), (std::vector<std::string>{"g_screen screen=\"game_screen\""}));
///       Restart();
class FeatureTest : public testing::Test {
protected:
    FeatureTest() {
        servers::ServeAll(Server, Shipped.parent_path());
        Server.Start();
    }

    /// Starts the game as a player does who taps its icon.
    void Start(engine::TestApp::Options device = {}, const shell::StartOptions& options = {}) {
        if (device.Data.empty()) device.Data = _data.Path();
        _device = device;
        Game.reset();
        Game.emplace(device, options, [this](engine::TestApp& app) {
            engine::Paths().ShippedFirst = Assets;
            engine::UseLocalServers(Server.Url());
            if (_utc) app.Time().Utc = *_utc;
        });
    }
    /// Ends the game, as when the player swipes it away.
    void Quit() {
        _utc = Game->App.Time().Utc;
        Game.reset();
    }
    /// Ends the game if it still runs, and starts it again this many seconds later.
    void Restart(double secondsLater = 1) {
        if (Game) Quit();
        _utc = *_utc + engine::Duration::Seconds(secondsLater);
        Start(_device);
    }

    /// Plays the lines of a script. Returns what went wrong, or an empty text.
    std::string Play(std::string_view script) { return Game->Play(script); }
    /// Lets the game run until no answer, file, animation or change of windows is under way.
    void Settle() { EXPECT_EQ(Play("settle"), ""); }
    /// Turns the device, and back again. Returns whether the picture turned with it.
    bool CanTurn() {
        const auto before = Game->App.Device().GetOrientation();
        EXPECT_EQ(Play("turn"), "");
        const bool hasTurned = Game->App.Device().GetOrientation() != before;
        EXPECT_EQ(Play("turn"), "");
        return hasTurned;
    }

    /// The events that were logged since the last call, without their times.
    std::vector<std::string> NewEvents() {
        constexpr std::size_t timeLength = 20;
        std::istringstream lines(engine::Files().Read(engine::Path(_data.Path()) / "events.log").ValueOr(""));
        std::vector<std::string> events;
        std::size_t count = 0;
        for (std::string line; std::getline(lines, line); ++count) {
            if (count >= _eventsRead) events.push_back(line.substr(std::min(timeLength, line.size())));
        }
        _eventsRead = count;
        return events;
    }

    const std::string& Data() const { return _data.Path(); }

    /// Plays a script that ends with the game's death. The game runs as a program of its own, because a test
    /// with running servers can't fork.
    void DieInProgram(
        const std::string& data, const std::string& script, const std::vector<std::string>& options = {}) {
        const engine::Singletons singletons;
        const TempFolder folder;
        const std::string file = folder.Path() + "/script.txt";
        ASSERT_TRUE(engine::Files().Write(file, script));
        std::vector<std::string> program{GAME_PROGRAM, "--headless", "--servers", Server.Url()};
        if (!Assets.empty()) program.insert(program.end(), {"--assets", Assets});
        program.insert(program.end(), {"--data", data, "--script", file});
        program.insert(program.end(), options.begin(), options.end());
        const engine::ProcessResult played = engine::RunProcess(program);
        ASSERT_EQ(played.ExitCode, -1) << "the game ended by itself: " << played.Output;
    }

private:
    TempFolder _data;  // declared before the game, which may still save while it ends

protected:
    const engine::Path Shipped = engine::PathBook().Shipped;
    engine::Path Assets;  // a folder whose files replace the game's own
    servers::LocalServer Server;
    std::optional<shell::StartedGame> Game;

private:
    engine::TestApp::Options _device;
    std::optional<engine::Date> _utc;
    std::size_t _eventsRead = 0;
};
