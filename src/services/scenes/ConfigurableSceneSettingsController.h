#pragma once

#include "services/scenes/SceneHelper.h"

#include <memory>
#include <set>
#include <vector>

namespace ui {
class IWindowsManager;
class UiSceneSettings;
}  // namespace ui

namespace services {

/// Through which features bring their windows into the game's scenes: into the present one at once, into
/// others when they load.
class ConfigurableSceneSettingsController final {
public:
    using Settings = std::shared_ptr<const ui::UiSceneSettings>;

    void RegisterSceneSettings(std::set<ProjectScenes> scenes, Settings settings);
    /// Windows that are open close.
    void RemoveSceneSettings(const Settings& settings);
    /// For a scene that sets up its windows.
    void AddSceneSettings(ProjectScenes scene, ui::IWindowsManager& windows) const;

private:
    struct Entry {
        std::set<ProjectScenes> Scenes;
        Settings Windows;
    };
    std::vector<Entry> _entries;
};

}  // namespace services
