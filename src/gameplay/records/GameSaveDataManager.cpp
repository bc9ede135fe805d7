#include "gameplay/records/GameSaveDataManager.h"

#include <algorithm>
#include <utility>

namespace gameplay {

bool GameSaveDataManager::HasSavedGame() const {
    const GameSaveData& save = Data();
    if (save.LivesRemaining == 0 || !save.Model) return false;
    return save.Moves != 0 || std::any_of(save.Model->Arrows.begin(),
                                  save.Model->Arrows.end(),
                                  [](const ArrowData& arrow) { return arrow.State != ArrowState::Default; });
}

void GameSaveDataManager::Init(std::string levelId, LevelData model, std::uint8_t livesRemaining) {
    GameSaveData& save = Data();
    save.LevelId = std::move(levelId);
    save.Moves = 0;
    save.Model = std::move(model);
    save.LivesRemaining = livesRemaining;
    save.SecondChancesSeen = 0;
    SaveData();
}

void GameSaveDataManager::WrongMove() {
    GameSaveData& save = Data();
    if (save.LivesRemaining == 0) return;
    --save.LivesRemaining;
    ++save.LivesLost;
    LivesRemainingChanged.Raise();
    SaveData();
}

void GameSaveDataManager::SecondChanceUsed(std::uint8_t livesAdded) {
    Data().LivesRemaining = static_cast<std::uint8_t>(Data().LivesRemaining + livesAdded);
    SaveData();
}

}  // namespace gameplay
