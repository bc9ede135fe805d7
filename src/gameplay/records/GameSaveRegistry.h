#pragma once

#include "gameplay/modes/GameMode.h"
#include "gameplay/records/GameSaveDataManager.h"

#include <map>
#include <string>

namespace gameplay {

/// Gives out the saves of levels in play. The main sequence has one save for all its levels, the other modes
/// have one for each `IGameData::SaveName`. Throws for a mode without saves.
class GameSaveRegistry final : public engine::Tracked {
public:
    explicit GameSaveRegistry(core::LocalStorage& storage);

    /// Returns the same manager each time for the same save.
    GameSaveDataManager& GetManager(GameMode mode, const std::string& saveName = {});
    GameTimeDataManager& GetTimeManager(GameMode mode, const std::string& saveName = {});
    /// Deletes the save of this level.
    void Clear(GameMode mode, const std::string& saveName = {});
    /// Deletes all saves in this folder of the mode, also those of earlier runs.
    void ClearAll(GameMode mode, const std::string& folder);

private:
    /// Each save reads its file at its first use.
    struct Saves {
        Saves(const std::string& key, core::LocalStorage& storage)
            : Level(key, storage), Time(key + ".time", storage) {}
        void Clear() {
            Level.Clear();
            Time.Clear();
        }
        GameSaveDataManager Level;
        GameTimeDataManager Time;
    };
    Saves& Get(GameMode mode, const std::string& saveName);

    core::LocalStorage& _storage;
    std::map<std::string, Saves> _saves;
};

}  // namespace gameplay
