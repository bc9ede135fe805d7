#include "gameplay/records/GameSaveRegistry.h"

#include "core/data/ApplicationUtils.h"
#include "core/storage/Deed.h"
#include "engine/base/Format.h"

#include <algorithm>
#include <stdexcept>

namespace gameplay {

namespace {

constexpr const char* folder = "gamesave";

/// Modes whose levels are saved one by one, and where.
constexpr std::pair<GameMode, const char*> folders[] = {
    {GameMode::DailyChallenge, "dailychallenge"},
    {GameMode::CorePreparation, "preparation"},
    {GameMode::CorePostcards, "postcards"},
    {GameMode::CoreMapsSimple, "maps"},
};

/// Ids come from servers and become file names.
bool IsPlainName(const std::string& id) {
    return !id.empty() && std::all_of(id.begin(), id.end(), [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' ||
               c == '-';
    });
}

std::string GetLevelSaveKey(GameMode mode, const std::string& levelId) {
    if (mode == GameMode::Default) return engine::Format("{0}/default", folder);
    for (const auto& [known, subfolder] : folders) {
        if (known != mode) continue;
        if (!IsPlainName(levelId)) {
            throw std::invalid_argument(
                engine::Format("no save can be named after the level '{0}'", levelId));
        }
        return engine::Format("{0}/{1}/{2}", folder, subfolder, levelId);
    }
    throw std::invalid_argument(
        engine::Format("Unknown or unsupported GameMode value: {0}", engine::NameOf(mode)));
}

std::string GetTimeSaveKey(GameMode mode, const std::string& levelId) {
    return GetLevelSaveKey(mode, levelId) + ".time";
}

}  // namespace

GameSaveRegistry::GameSaveRegistry(core::LocalStorage& storage) : _storage(storage) {
    // Those of levels that nobody has asked for in this run go with their folder.
    storage.UserDataRemoved.Add(*this, [this] {
        _storage.Disk().Change(
            {core::FileChange::Kind::Remove, core::ApplicationUtils::SaveDirectory() / folder, {}});
    });
}

template <class T>
T& GameSaveRegistry::Get(Managers<T>& managers, const std::string& key) {
    auto& manager = managers[key];
    if (!manager) manager = std::make_unique<T>(key, _storage);
    return *manager;
}

GameSaveDataManager& GameSaveRegistry::GetManager(GameMode mode, const std::string& levelId) {
    return Get(_managers, GetLevelSaveKey(mode, levelId));
}

GameTimeDataManager& GameSaveRegistry::GetTimeManager(GameMode mode, const std::string& levelId) {
    return Get(_timeManagers, GetTimeSaveKey(mode, levelId));
}

void GameSaveRegistry::Clear(GameMode mode, const std::string& levelId) {
    const core::Deed both(_storage);
    GetManager(mode, levelId).Clear();
    GetTimeManager(mode, levelId).Clear();
}

}  // namespace gameplay
