#include "services/modes/NextLevel.h"

#include "core/container/ProjectContext.h"
#include "gameplay/levels/CoreLevelsWrapper.h"
#include "services/modes/IGameModeController.h"

#include <memory>
#include <utility>

namespace services {

engine::Result<void> StartNextLevel(bool clearProgress, std::string_view interstitialPlacement) {
    using core::ProjectContext;
    auto* levels = ProjectContext::GetInstance<gameplay::CoreLevelsWrapper>();
    if (!levels || !levels->IsLevelsLoaded()) return engine::Fail("Levels are not loaded");
    auto level = levels->LoadNextLevel();
    if (!level) return engine::Fail(level.Fault());
    ProjectContext::GetInstance<IGameModeController>()->RequestGameStart(
        std::make_shared<gameplay::CoreGameData>(std::make_shared<gameplay::LevelData>(std::move(*level))),
        clearProgress,
        interstitialPlacement);
    return {};
}

}  // namespace services
