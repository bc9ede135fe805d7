#include "awards/state/AwardsManager.h"
#include "core/container/ProjectContext.h"
#include "core/serializer/Records.h"
#include "engine/debug/Player.h"
#include "engine/debug/TestApp.h"
#include "shell/startup/Start.h"
#include "tools/Verbs.h"

#include <cstdio>

namespace tools {

namespace {

int Fail(const std::string& why) {
    std::fprintf(stderr, "%s\n", why.c_str());
    return 1;
}

}  // namespace

/// The game itself does it, in that player's folder: so it takes over what older versions left, too.
int Awards(Arguments arguments) {
    const bool isExport = !arguments.empty() && arguments[0] == "export";
    if (arguments.size() != 3 || (!isExport && arguments[0] != "import")) {
        std::fprintf(stderr, "fletch awards export|import DATA FILE\n");
        return 2;
    }
    const engine::Path file = std::filesystem::absolute(arguments[2]);
    engine::TestApp app({.Data = std::filesystem::absolute(arguments[1]).string()});
    shell::StartGame({});
    constexpr float untilAwardsAreThere = 2;
    engine::Player().Run(untilAwardsAreThere);
    auto* manager = core::ProjectContext::GetInstance<awards::AwardsManager>();
    if (!manager) return Fail("this game has no awards");

    if (isExport) {
        const auto bytes = core::WriteRecord(manager->Export());
        if (!bytes) return Fail(bytes.Fault());
        const auto written = engine::Files().Write(file, *bytes);
        return written ? 0 : Fail(written.Fault());
    }
    const auto bytes = engine::Files().Read(file);
    if (!bytes) return Fail(bytes.Fault());
    const auto all = core::ReadRecord<awards::AwardsSyncData>(*bytes);
    if (!all) return Fail(file.string() + ": " + all.Fault().Reason);
    manager->Import(*all);
    return core::ProjectContext::GetInstance<core::LocalStorage>()->Finish() ? 0 : Fail("the disk is full");
}

}  // namespace tools
