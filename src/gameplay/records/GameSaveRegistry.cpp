#include "gameplay/records/GameSaveRegistry.h"

#include "core/data/ApplicationUtils.h"
#include "core/storage/Deed.h"
#include "engine/base/Format.h"

#include <stdexcept>

namespace gameplay {

namespace {

constexpr const char* SavesFolder = "gamesave";

/// The file's name for a name from a server, which may be empty or have any characters, such as "..".
std::string FileName(std::string_view name) {
    std::string file;
    for (const char c : name) {
        const bool isPlain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
                             c == '_' || c == '-';
        file += isPlain ? std::string(1, c) : engine::Format("%{0:X2}", static_cast<unsigned char>(c));
    }
    return file.empty() ? "%" : file;
}

std::string GetLevelSaveKey(GameMode mode, const std::string& saveName) {
    if (mode == GameMode::Default) return engine::Format("{0}/default", SavesFolder);
    const ModeFacts* facts = FactsOf(mode);
    if (!facts || facts->SaveFolder.empty()) {
        throw std::invalid_argument(
            engine::Format("Unknown or unsupported GameMode value: {0}", engine::NameOf(mode)));
    }
    const std::size_t slash = saveName.find('/');
    const std::string folder = slash == std::string::npos ? "" : FileName(saveName.substr(0, slash)) + "/";
    const std::string name = slash == std::string::npos ? saveName : saveName.substr(slash + 1);
    return engine::Format("{0}/{1}/{2}{3}", SavesFolder, facts->SaveFolder, folder, FileName(name));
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
