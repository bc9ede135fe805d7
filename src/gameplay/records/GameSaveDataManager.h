#pragma once

#include "core/storage/SavedRecord.h"
#include "engine/base/Event.h"
#include "gameplay/records/GameSaveData.h"

namespace gameplay {

/// The save of the level in play. Each change has an operation here, which counts it and saves.
class GameSaveDataManager final : public engine::Tracked {
public:
    /// `key` is the path of the level's save below the folder of saves.
    GameSaveDataManager(const std::string& key, core::LocalStorage& storage);

    /// Raised when a life is lost or a second chance is used, before this change is saved.
    engine::Event<> LivesRemainingChanged;

    /// Whether there is a level to continue: it has lives, arrows on the field, and at least one move,
    /// mistake or hint.
    bool HasSavedGame() const;
    /// Starts a level from its beginning. The counts of hints, lost lives, zooms and switched guide lines
    /// begin at 0 again only after `Clear`.
    void Init(std::string levelId, LevelData model, std::uint8_t livesRemaining);
    /// Forgets the level and removes its file.
    void Clear() { _save.Remove(); }

    /// The level as it is on the board; null before `Init`. Change the arrows' states in it first, then call
    /// the operation for what happened.
    LevelData* Model() { return _save->Model ? &*_save->Model : nullptr; }
    const LevelData* Model() const { return _save->Model ? &*_save->Model : nullptr; }
    const std::string& LevelId() const { return _save->LevelId; }
    std::uint32_t Moves() const { return _save->Moves; }
    std::uint8_t LivesRemaining() const { return _save->LivesRemaining; }
    int SecondChancesSeen() const { return _save->SecondChancesSeen; }
    int LivesLost() const { return _save->LivesLost; }
    int HintsUsed() const { return _save->HintsUsed; }
    int ZoomCount() const { return _save->ZoomCount; }
    int GridSwitches() const { return _save->GridSwitches; }

    void MoveComplete() { Count(&GameSaveData::Moves); }
    void Hint() { Count(&GameSaveData::HintsUsed); }
    void ZoomUsed() { Count(&GameSaveData::ZoomCount); }
    void GridSwitchUsed() { Count(&GameSaveData::GridSwitches); }
    void SecondChanceSeen() { Count(&GameSaveData::SecondChancesSeen); }
    /// Gives the player this many lives after a second chance. If the next attempt has already begun with
    /// more lives, it keeps them.
    void SecondChanceUsed(std::uint8_t lives);
    /// Takes one life, if there is any.
    void WrongMove();

private:
    template <class N>
    void Count(N GameSaveData::*counter) {
        ++((*_save).*counter);
        _save.SaveLater();
    }

    core::SavedRecord<GameSaveData> _save;
};

/// Keeps the time for which the level has been played.
class GameTimeDataManager final : public engine::Tracked {
public:
    GameTimeDataManager(const std::string& key, core::LocalStorage& storage);

    std::uint32_t Seconds() const { return _time->Seconds; }
    void SetSeconds(std::uint32_t value) { _time->Seconds = value; }  // doesn't save
    void Save() { _time.SaveLater(); }
    void Clear() { _time.Remove(); }

private:
    core::SavedRecord<GameTimeData> _time;
};

}  // namespace gameplay
