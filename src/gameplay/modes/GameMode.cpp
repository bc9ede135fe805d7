#include "gameplay/modes/GameMode.h"

#include "engine/base/Services.h"

#include <algorithm>
#include <stdexcept>
#include <string>

namespace gameplay {

namespace {

struct KnownModes {
    std::vector<ModeFacts> All = {
        {GameMode::Default, "Default", {}, "main"},
        {GameMode::Tutorial, "Tutorial", {}, "main"},
    };
};

}  // namespace

void AddMode(const ModeFacts& mode) {
    auto& all = engine::Service<KnownModes>().All;
    const auto isTaken = [&](const ModeFacts& known) {
        return known.Value == mode.Value || known.Name == mode.Name ||
               (!mode.SaveFolder.empty() && known.SaveFolder == mode.SaveFolder);
    };
    if (std::ranges::any_of(all, isTaken)) {
        throw std::logic_error("there is a game mode like " + std::string(mode.Name) + " already");
    }
    all.push_back(mode);
}

const std::vector<ModeFacts>& Names(GameMode) {
    return engine::Service<KnownModes>().All;
}

const ModeFacts* FactsOf(GameMode mode) {
    const auto& all = Names(mode);
    const auto found = std::ranges::find(all, mode, &ModeFacts::Value);
    return found == all.end() ? nullptr : &*found;
}

}  // namespace gameplay
