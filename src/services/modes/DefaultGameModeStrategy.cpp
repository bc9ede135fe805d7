#include "services/modes/DefaultGameModeStrategy.h"

#include "core/container/ProjectContext.h"
#include "gameplay/levels/CoreGameGameProgress.h"
#include "gameplay/levels/CoreLevelsWrapper.h"
#include "gameplay/records/GameProfileManager.h"
#include "services/analytics/GameAnalyticsController.h"

namespace services {

using core::ProjectContext;

namespace {

/// Whether the player has just won the last level of the main sequence. After it, known levels come again.
bool IsLastLevelJustWon() {
    const auto& profile = *ProjectContext::GetInstance<gameplay::GameProfileManager>();
    const int length = ProjectContext::GetInstance<gameplay::CoreLevelsWrapper>()->SequenceLength();
    return profile.GetLevelsCompleted(gameplay::GameMode::Default) == static_cast<std::uint32_t>(length);
}

}  // namespace

void DefaultGameModeStrategy::OnLevelCompleted(Game& game, Window& window) {
    BaseGameModeStrategy::OnLevelCompleted(game, window);
    ProjectContext::GetInstance<gameplay::CoreGameGameProgress>()->AddCompletedLevel(game.LevelData()->Id);
    if (IsLastLevelJustWon()) ProjectContext::GetInstance<GameAnalyticsController>()->SendContentFinish();
}

ResultLook DefaultGameModeStrategy::GetResultLook() {
    ResultLook look = BaseGameModeStrategy::GetResultLook();
    if (IsLastLevelJustWon()) look.LineKey = "win_screen_last_level"_text;
    return look;
}

}  // namespace services
