#pragma once

#include "gameplay/modes/GameMode.h"
#include "gameplay/records/GameSaveDataManager.h"

#include <map>
#include <memory>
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
    template <class T>
    using Managers = std::map<std::string, std::unique_ptr<T>>;
    template <class T>
    T& Get(Managers<T>& managers, const std::string& key);

    core::LocalStorage& _storage;
    Managers<GameSaveDataManager> _managers;
    Managers<GameTimeDataManager> _timeManagers;
};

}  // namespace gameplay
