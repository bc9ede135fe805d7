#include "gameplay/records/GameSaveRegistry.h"

#include "core/data/ApplicationUtils.h"
#include "core/storage/Deed.h"
#include "engine/base/Format.h"

#include <algorithm>
#include <stdexcept>

namespace gameplay {

namespace {

constexpr const char* SavesFolder = "gamesave";

/// Whether a name can be a file name. Names of saves may come from servers, so they are checked.
bool IsPlainName(std::string_view name) {
    return !name.empty() && std::ranges::all_of(name, [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' ||
               c == '-';
    });
}

/// Whether this is the name of a save: a single name, or a folder and a name.
bool IsSaveName(std::string_view name) {
    const auto slash = name.find('/');
    if (slash == std::string_view::npos) return IsPlainName(name);
    return IsPlainName(name.substr(0, slash)) && IsPlainName(name.substr(slash + 1));
}

std::string GetLevelSaveKey(GameMode mode, const std::string& saveName) {
    if (mode == GameMode::Default) return engine::Format("{0}/default", SavesFolder);
    const ModeFacts* facts = FactsOf(mode);
    if (!facts || facts->SaveFolder.empty()) {
        throw std::invalid_argument(
            engine::Format("Unknown or unsupported GameMode value: {0}", engine::NameOf(mode)));
    }
    if (!IsSaveName(saveName)) {
        throw std::invalid_argument(engine::Format("no save can be named '{0}'", saveName));
    }
    return engine::Format("{0}/{1}/{2}", SavesFolder, facts->SaveFolder, saveName);
}

}  // namespace

GameSaveRegistry::GameSaveRegistry(core::LocalStorage& storage) : _storage(storage) {
    // The whole folder of saves is deleted, because it also holds saves that weren't used in this run.
    storage.UserDataRemoved.Add(*this, [this] {
        _storage.Disk().Change(
            {core::FileChange::Kind::Remove, core::ApplicationUtils::SaveDirectory() / SavesFolder, {}});
    });
}

GameSaveRegistry::Saves& GameSaveRegistry::Get(GameMode mode, const std::string& saveName) {
    const std::string key = GetLevelSaveKey(mode, saveName);
    return _saves.try_emplace(key, key, _storage).first->second;
}

GameSaveDataManager& GameSaveRegistry::GetManager(GameMode mode, const std::string& saveName) {
    return Get(mode, saveName).Level;
}

GameTimeDataManager& GameSaveRegistry::GetTimeManager(GameMode mode, const std::string& saveName) {
    return Get(mode, saveName).Time;
}

void GameSaveRegistry::Clear(GameMode mode, const std::string& saveName) {
    const core::Deed both(_storage);
    Get(mode, saveName).Clear();
}

void GameSaveRegistry::ClearAll(GameMode mode, const std::string& saveFolder) {
    const std::string key = GetLevelSaveKey(mode, saveFolder);
    const core::Deed all(_storage);
    for (auto& [name, saves] : _saves) {
        if (name.starts_with(key + "/")) saves.Clear();
    }
    _storage.Disk().Change(
        {core::FileChange::Kind::Remove, core::ApplicationUtils::SaveDirectory() / key, {}});
}

}  // namespace gameplay
