#include "tests/chance/Moments.h"

#include "engine/base/Log.h"
#include "engine/data/Paths.h"
#include "engine/debug/Dump.h"
#include "engine/net/LocalServers.h"
#include "servers/AllServers.h"
#include "services/features/ScreensToOpen.h"
#include "tests/chance/Monkey.h"
#include "tests/shell/StartedGame.h"

#include <functional>
#include <iostream>
#include <vector>

namespace chance {

namespace {

/// What happened, if it ended badly.
std::string Meet(const std::string& screenId, std::uint64_t seed, const std::string& servers) {
    // On each screen something else happens, on another device.
    const std::uint64_t chance = seed + std::hash<std::string>()(screenId);
    Dice dice(chance);
    shell::StartedGame game(Monkey::AnyDevice(dice, chance), {}, [&](engine::TestApp& app) {
        engine::UseLocalServers(servers);
        Monkey::TellAll("fine");
        app.Time() = Monkey::Birth();
        engine::Log().Silent = true;
    });
    std::string story, fault;
    engine::Log().Message.Add(
        engine::App::Current(), [&](engine::LogKind kind, const std::string& text, const std::string&) {
            if (kind == engine::LogKind::Error) fault += text + "\n";
        });
    Monkey monkey(game.App, dice.Next(), [&](const std::string& deed) {
        if (!story.ends_with("\n" + deed + "\n")) story += deed + "\n";
    });
    (void)game.Play("wait @game_window\nwait 1\nlevel 15\nwait 1");
    const auto* screen = game.Get<services::ScreensToOpen>().Find(screenId);
    if (!screen) return {};  // of an event that isn't on
    const double appears = screen->Appears;
    screen->Open();
    game.App.Run(dice.Range(0, static_cast<float>(appears) + 0.5f));
    monkey.LetSomethingHappen();
    game.App.Run(1);
    game.App.Device().SetBackground(false);
    monkey.EndFaults();
    if (const std::string stuck = monkey.WinLevel(); !stuck.empty()) {
        const std::string picture = screenId + "." + std::to_string(seed) + ".png";
        game.App.Shot(picture);
        fault += "no level can be won: " + stuck + "; see " + picture;
    }
    return fault.empty() ? "" : story + fault;
}

std::vector<std::string> AllScreens(const std::string& servers) {
    shell::StartedGame game({}, {}, [&](engine::TestApp&) { engine::UseLocalServers(servers); });
    game.App.Run(3);
    std::vector<std::string> ids;
    for (const auto& screen : game.Get<services::ScreensToOpen>().All()) ids.push_back(screen.ScreenId);
    return ids;
}

}  // namespace

bool PlayMoments(std::uint64_t seed, const std::string& screenId) {
    servers::LocalServer server;
    servers::ServeAll(server, engine::PathBook().Shipped.parent_path());
    server.Start();
    bool isFine = true;
    for (const std::string& screen : AllScreens(server.Url())) {
        if (!screenId.empty() && screen != screenId) continue;
        const std::string fault = Meet(screen, seed, server.Url());
        if (fault.empty()) continue;
        isFine = false;
        std::cout << "chance_test moments " << seed << " " << screen << "\n" << fault << std::endl;
    }
    return isFine;
}

}  // namespace chance
