#include "services/modes/NextLevel.h"

#include "core/container/ProjectContext.h"
#include "engine/base/Log.h"
#include "engine/data/ValueText.h"
#include "gameplay/levels/CoreLevelsWrapper.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "gameplay/records/LevelDataDummy.h"
#include "services/modes/IGameModeController.h"

#include <memory>
#include <optional>
#include <string>
#include <utility>

namespace services {

using core::ProjectContext;
using gameplay::LevelData;

namespace {

LevelData LoadNextLevel(gameplay::CoreLevelsWrapper& levels) {
    auto level = levels.LoadNextLevel();
    if (level) return std::move(*level);
    engine::Log().Error(level.Fault() + " The built-in level takes its place.");
    return gameplay::LevelDataDummy(gameplay::LevelDifficulty::Easy);
}

/// The level that the player began and left, as it was saved. The order of levels may have changed since, and
/// its win must not count for another level.
std::optional<LevelData> LevelInPlay() {
    const auto& save =
        ProjectContext::GetInstance<gameplay::GameSaveRegistry>()->GetManager(gameplay::GameMode::Default);
    std::int64_t id = 0;
    if (!save.HasSavedGame() || !engine::ParseWhole(save.LevelId(), id)) return std::nullopt;
    LevelData level = *save.Model();
    level.Id = static_cast<std::int32_t>(id);
    return level;
}

}  // namespace

engine::Result<void> StartNextLevel(bool clearProgress, std::string_view interstitialPlacement) {
    auto* levels = ProjectContext::GetInstance<gameplay::CoreLevelsWrapper>();
    if (!levels || !levels->IsLevelsLoaded()) {
        engine::Log().Error("[gamemode_controller] no next level: they are not loaded");
        return engine::Fail("Levels are not loaded");
    }
    const auto start = [&](LevelData level) {
        level.Name =
            std::to_string(ProjectContext::GetInstance<gameplay::GameProfileManager>()->NextLevelNumber());
        return Modes().RequestGameStart(
            std::make_shared<gameplay::CoreGameData>(std::make_shared<LevelData>(std::move(level))),
            clearProgress,
            interstitialPlacement);
    };
    auto inPlay = clearProgress ? std::nullopt : LevelInPlay();
    return start(inPlay ? std::move(*inPlay) : LoadNextLevel(*levels));
}

}  // namespace services
