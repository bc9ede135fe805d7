#pragma once

#include "engine/base/Event.h"
#include "gameplay/records/DataManagerBase.h"
#include "gameplay/records/GameSaveData.h"

namespace gameplay {

enum class SaveNow { No, Yes };

/// The save of the level in play. Whoever changes something in it calls the operation that says what
/// happened, which counts it and saves.
class GameSaveDataManager final : public DataManagerBase<GameSaveData> {
public:
    using DataManagerBase::DataManagerBase;

    /// Raised when a life is lost, before the save.
    engine::Event<> LivesRemainingChanged;

    /// Whether there is something to go on with: lives, and a move or an arrow that was touched.
    bool HasSavedGame() const;
    /// Starts a level afresh. Hints, lost lives, zooms and switches count on until `Clear`.
    void Init(std::string levelId, LevelData model, std::uint8_t livesRemaining);

    /// The level as it lies on the board; none before `Init`. Change the arrows' states in it first, then
    /// tell what happened.
    LevelData* Model() const { return Data().Model ? &*Data().Model : nullptr; }
    const std::string& LevelId() const { return Data().LevelId; }
    std::uint32_t Moves() const { return Data().Moves; }
    std::uint8_t LivesRemaining() const { return Data().LivesRemaining; }
    int SecondChancesSeen() const { return Data().SecondChancesSeen; }
    int LivesLost() const { return Data().LivesLost; }
    int HintsUsed() const { return Data().HintsUsed; }
    int ZoomCount() const { return Data().ZoomCount; }
    int GridSwitches() const { return Data().GridSwitches; }

    void MoveComplete(SaveNow saves = SaveNow::Yes) { Count(&GameSaveData::Moves, saves); }
    void Hint() { Count(&GameSaveData::HintsUsed); }
    void ZoomUsed() { Count(&GameSaveData::ZoomCount); }
    void GridSwitchUsed() { Count(&GameSaveData::GridSwitches); }
    void SecondChanceSeen() { Count(&GameSaveData::SecondChancesSeen); }
    void SecondChanceUsed(std::uint8_t livesAdded);
    /// Takes a life, if there is one.
    void WrongMove();

private:
    template <class N>
    void Count(N GameSaveData::*counter, SaveNow saves = SaveNow::Yes) {
        ++(Data().*counter);
        if (saves == SaveNow::Yes) SaveData();
    }
};

/// How long the level has been played.
class GameTimeDataManager final : public DataManagerBase<GameTimeData> {
public:
    using DataManagerBase::DataManagerBase;

    std::uint32_t Seconds() const { return Data().Seconds; }
    void SetSeconds(std::uint32_t value) { Data().Seconds = value; }  // doesn't save
    void Save() { SaveData(); }
};

}  // namespace gameplay
