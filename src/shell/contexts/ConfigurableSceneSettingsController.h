#pragma once

#include "services/scenes/SceneHelper.h"

#include <memory>
#include <set>
#include <vector>

namespace ui {
class IWindowsManager;
class UiSceneSettings;
}  // namespace ui

namespace shell {

/// Through which features bring their windows into the game's scenes. What is registered counts from the next
/// scene on.
class ConfigurableSceneSettingsController final {
public:
    void RegisterSceneSettings(
        std::set<services::ProjectScenes> scenes, std::shared_ptr<const ui::UiSceneSettings> settings);
    void AddSceneSettings(services::ProjectScenes scene, ui::IWindowsManager& windows) const;

private:
    struct Entry {
        std::set<services::ProjectScenes> Scenes;
        std::shared_ptr<const ui::UiSceneSettings> Settings;
    };
    std::vector<Entry> _entries;
};

}  // namespace shell
