#include "services/modes/DefaultGameModeStrategy.h"

#include "core/container/ProjectContext.h"
#include "gameplay/levels/CoreGameGameProgress.h"
#include "gameplay/levels/CoreLevelsWrapper.h"
#include "gameplay/records/GameProfileManager.h"
#include "services/analytics/GameAnalyticsController.h"

namespace services {

using core::ProjectContext;

void DefaultGameModeStrategy::OnLevelCompleted(Game& game, Window& window) {
    BaseGameModeStrategy::OnLevelCompleted(game, window);
    ProjectContext::GetInstance<gameplay::CoreGameGameProgress>()->AddCompletedLevel(game.LevelData()->Id);
    const auto& profile = *ProjectContext::GetInstance<gameplay::GameProfileManager>();
    const int length = ProjectContext::GetInstance<gameplay::CoreLevelsWrapper>()->SequenceLength();
    if (profile.GetLevelsCompleted(gameplay::GameMode::Default) == static_cast<std::uint32_t>(length)) {
        ProjectContext::GetInstance<GameAnalyticsController>()->SendContentFinish();
    }
}

}  // namespace services
