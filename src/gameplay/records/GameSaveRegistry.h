#pragma once

#include "gameplay/modes/GameMode.h"
#include "gameplay/records/GameSaveDataManager.h"

#include <map>
#include <string>

namespace gameplay {

/// Hands out the saves of levels in play. The main sequence has one for all its levels, the other modes have
/// one for each `IGameData::SaveName`. Throws for a mode without saves, and for a name that no file can have.
class GameSaveRegistry final : public engine::Tracked {
public:
    explicit GameSaveRegistry(core::LocalStorage& storage);

    /// Always the same manager for the same save.
    GameSaveDataManager& GetManager(GameMode mode, const std::string& saveName = {});
    GameTimeDataManager& GetTimeManager(GameMode mode, const std::string& saveName = {});
    /// Forgets how far that level was.
    void Clear(GameMode mode, const std::string& saveName = {});
    /// Forgets all levels in that folder of the mode, those of earlier runs, too.
    void ClearAll(GameMode mode, const std::string& folder);

private:
    /// Each reads its file when it is first asked.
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
