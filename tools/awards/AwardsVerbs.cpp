#include "awards/state/AwardsManager.h"
#include "core/container/ProjectContext.h"
#include "core/serializer/Records.h"
#include "engine/base/Clock.h"
#include "engine/data/FolderLock.h"
#include "engine/data/Paths.h"
#include "engine/debug/Player.h"
#include "engine/debug/TestApp.h"
#include "engine/net/Reachability.h"
#include "shell/startup/Start.h"
#include "tools/Verbs.h"

#include <array>

namespace tools {

namespace {

bool HasPlayer(const std::string& data) {
    engine::PathBook paths;
    paths.UseData(data);
    return std::filesystem::exists(paths.Persistent);
}

/// Starts the game in the player's folder, and lets it work on the awards. So it also takes over data of
/// older versions.
int InGame(Arguments arguments, void (*act)(awards::AwardsManager& manager, const engine::Path& file)) {
    if (arguments.size() != 2) return 2;
    const engine::Path data = std::filesystem::absolute(arguments[0]);
    const engine::Path file = std::filesystem::absolute(arguments[1]);
    engine::FolderLock lock;
    if (!lock.Take(data)) throw std::runtime_error("a game is saving there: end it first");
    engine::TestApp app({.Data = data.string()});
    engine::SetReachability(engine::Reach::None);
    const engine::FrameClock now;  // the player's clock, which dates the awards
    app.Time().Utc = now.UtcNow();
    app.Time().Offset = now.LocalOffset();
    shell::StartGame({});
    constexpr float untilAwardsAreThere = 2;
    engine::Player().Run(untilAwardsAreThere);
    auto* manager = core::ProjectContext::GetInstance<awards::AwardsManager>();
    if (!manager) throw std::runtime_error("this game has no awards");
    act(*manager, file);
    return 0;
}

void ExportAwards(awards::AwardsManager& manager, const engine::Path& file) {
    OrStop(engine::Files().Write(file, OrStop(core::WriteRecord(manager.Export()))));
}

void ImportAwards(awards::AwardsManager& manager, const engine::Path& file) {
    const auto all = core::ReadRecord<awards::AwardsSyncData>(OrStop(engine::Files().Read(file)));
    if (!all) throw std::runtime_error(file.string() + ": " + all.Fault().Reason);
    manager.Import(*all);
    if (!core::ProjectContext::GetInstance<core::LocalStorage>()->Finish())
        throw std::runtime_error("the disk is full");
}

}  // namespace

int Awards(Arguments arguments) {
    static constexpr std::array verbs{
        Verb{"export",
            "DATA FILE: from the player's data",
            [](Arguments which) {
                if (!which.empty() && !HasPlayer(which[0]))
                    throw std::runtime_error(which[0] + ": nobody has played there");
                return InGame(which, &ExportAwards);
            }},
        Verb{"import", "DATA FILE: into them", [](Arguments which) { return InGame(which, &ImportAwards); }},
    };
    return RunOneOf(verbs, arguments, "fletch awards");
}

}  // namespace tools
