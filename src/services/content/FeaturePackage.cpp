#include "services/content/FeaturePackage.h"

#include "engine/assets/Likeness.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/draw/KeptDrawings.h"
#include "engine/run/Tasks.h"
#include "platform/standins/FaultWatch.h"
#include "ui/sound/PlaybackController.h"
#include "ui/themes/ThemesCatalog.h"
#include "ui/windows/UiSceneSettings.h"

#include <algorithm>
#include <utility>

namespace services {

namespace {

/// Whether a package has a file with this name. Records and templates are named without the ending of their
/// file.
bool Has(const engine::Pack& pack, std::string_view name) {
    return std::ranges::any_of(pack.Names(), [&](std::string_view file) {
        return file.starts_with(name) && (file.size() == name.size() || file[name.size()] == '.');
    });
}

/// Reads one file of a package. Throws if it can't be used, or if it lacks parts of the game's template in
/// `entry.Model`.
std::shared_ptr<const void> LoadChecked(const PackageEntry& entry, const engine::Pack& pack) {
    auto loaded = entry.Load(entry.Name, pack);
    if (!entry.Model.empty()) {
        const auto model = engine::Assets().Get<engine::Template>(entry.Model);
        PackageEntry::Demand(
            entry.Name, engine::LacksOf(*static_cast<const engine::Template*>(loaded.get()), *model));
    }
    return loaded;
}

/// Reads all pictures on another thread, and the engine keeps them. Otherwise a screen with many of them
/// would stop the game when it opens for the first time.
void ReadPicturesAhead(
    std::shared_ptr<const engine::Pack> pack, std::weak_ptr<const core::FeatureContent> used) {
    // One package after another, so that saves and sounds don't wait for a free thread.
    engine::Tasks().Queue("pictures of packages").Run([pack = std::move(pack), used = std::move(used)] {
        for (const std::string& file : pack->Names()) {
            if (used.expired()) return;  // such as when the game ends, which would wait for all of them
            if (!file.ends_with(".png")) continue;
            if (const auto picture = pack->Read(file)) engine::KeepPng(*picture);
        }
    });
}

}  // namespace

void PackageEntry::Demand(std::string_view file, const std::string& fault) {
    if (!fault.empty()) throw engine::AssetError(std::string(file) + ".xml: " + fault);
}

bool FeaturePackage::AreLeftOut() {
    const engine::Singletons& game = engine::Singletons::Current();
    return game.Has<platform::FaultWatch>() && engine::Singleton<platform::FaultWatch>().IsCareful();
}

FeaturePackage::Result FeaturePackage::Open(std::string name,
    std::shared_ptr<const engine::Pack> pack,
    std::span<const PackageEntry> entries,
    std::set<ProjectScenes> scenes) {
    if (AreLeftOut())
        return engine::Fail(PackageFault{"left_out", "left out, since the game has died several times"});
    std::unique_ptr<FeaturePackage> package(new FeaturePackage(std::move(name), std::move(pack)));
    for (const PackageEntry& entry : entries) {
        const bool isNeeded = !entry.Absence.empty();
        if (!isNeeded && !Has(*package->_pack, entry.Name)) continue;
        try {
            package->_loaded.push_back(
                {std::string(entry.Name), entry.Type, LoadChecked(entry, *package->_pack)});
        } catch (const std::runtime_error& error) {
            if (isNeeded) return engine::Fail(PackageFault{entry.Absence, error.what()});
            engine::Log().Warning(package->_name + ": " + error.what());
            package->_leftOut.emplace_back(error.what());
        }
    }
    package->PutToUse(scenes);
    ReadPicturesAhead(package->_pack, package->_content);
    return package;
}

FeaturePackage::~FeaturePackage() {
    for (const auto& sounds : _sounds) ui::Playback().RemoveSettings(sounds);
}

std::shared_ptr<const void> FeaturePackage::Find(std::type_index type, std::string_view name) const {
    for (const Loaded& loaded : _loaded) {
        if (loaded.Type == type && loaded.Name == name) return loaded.Asset;
    }
    return nullptr;
}

template <class T>
std::vector<std::shared_ptr<const T>> FeaturePackage::All() const {
    std::vector<std::shared_ptr<const T>> all;
    for (const Loaded& loaded : _loaded) {
        if (loaded.Type == typeid(T)) all.push_back(std::static_pointer_cast<const T>(loaded.Asset));
    }
    return all;
}

void FeaturePackage::PutToUse(const std::set<ProjectScenes>& scenes) {
    auto content = std::make_shared<core::FeatureContent>();
    if (const auto texts = All<core::TextTable>(); !texts.empty()) content->Texts = texts.front();
    for (const auto& theme : All<ui::ThemeSettings>()) {
        content->Themes.push_back(theme->ThemeName);
        if (theme->IsDefault && content->DefaultTheme.empty()) content->DefaultTheme = theme->ThemeName;
        for (const auto& [key, color] : theme->Colors) content->Colors[key][theme->ThemeName] = color;
    }
    for (const auto& windows : All<ui::UiSceneSettings>()) _game.AddWindows(scenes, windows);
    for (const auto& sounds : All<ui::SoundEngineSettingsScriptable>()) {
        auto own = std::make_shared<ui::SoundEngineSettingsScriptable>(*sounds);
        for (ui::SoundModel& sound : own->SoundsModels) {
            sound.Id = content->Sounds[sound.Id] = _name + "/" + sound.Id;
        }
        for (ui::MusicPlaylist& music : own->Playlists) music.Id = _name + "/" + music.Id;
        ui::Playback().AddSettings(own);
        _sounds.push_back(own);
    }
    _content = std::move(content);
}

}  // namespace services
