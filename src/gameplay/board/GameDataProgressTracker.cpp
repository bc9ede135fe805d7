#include "gameplay/board/GameDataProgressTracker.h"

#include "gameplay/board/GameController.h"
#include "gameplay/records/GameSaveDataManager.h"

namespace gameplay {

GameDataProgressTracker::GameDataProgressTracker(
    GameController& controller, GameSaveDataManager& save, ILevelOutcome& outcome)
    : _save(save), _outcome(outcome) {
    controller.ModelChanged.Add(*this, &GameDataProgressTracker::UpdateGameProgress);
    UpdateGameProgress();
}

void GameDataProgressTracker::UpdateGameProgress() {
    if (const auto game = _outcome.CurrentGame()) _outcome.OnProgressChanged(*game, GetLevelProgress());
}

float GameDataProgressTracker::GetLevelProgress() const {
    const LevelData* level = _save.Model();
    if (!level || level->Arrows.empty()) return 0;
    const int solved = level->SolvedArrows();
    if (solved == 0) return _save.HasSavedGame() ? 0.001f : 0;
    return static_cast<float>(solved) / static_cast<float>(level->Arrows.size());
}

}  // namespace gameplay
