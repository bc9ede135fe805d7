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

/// Adds the windows of features to the game's scenes: to the present scene at once, to the others when they
/// load.
class ConfigurableSceneSettingsController final {
public:
    using Settings = std::shared_ptr<const ui::UiSceneSettings>;

    void RegisterSceneSettings(std::set<ProjectScenes> scenes, Settings settings);
    /// Removes these windows from the scenes. Windows that are open are closed.
    void RemoveSceneSettings(const Settings& settings);
    /// Adds the windows of features to a scene that loads.
    void AddSceneSettings(ProjectScenes scene, ui::IWindowsManager& windows) const;

private:
    struct Entry {
        std::set<ProjectScenes> Scenes;
        Settings Windows;
    };
    std::vector<Entry> _entries;
};

}  // namespace services
