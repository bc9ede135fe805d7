#include "gameplay/modes/GameMode.h"

#include "engine/base/Singletons.h"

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
    if (FactsOf(mode)) {
        throw std::logic_error("another game mode has the number of " + std::string(mode.Name));
    }
    engine::Singleton<KnownModes>().All.push_back(mode);
}

const std::vector<ModeFacts>& Names(GameMode) {
    return engine::Singleton<KnownModes>().All;
}

const ModeFacts* FactsOf(GameMode mode) {
    const auto& all = Names(mode);
    const auto found = std::ranges::find(all, mode, &ModeFacts::Value);
    return found == all.end() ? nullptr : &*found;
}

}  // namespace gameplay
