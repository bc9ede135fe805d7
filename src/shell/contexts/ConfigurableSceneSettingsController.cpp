#include "shell/contexts/ConfigurableSceneSettingsController.h"

#include "ui/windows/IWindowsManager.h"

#include <utility>

namespace shell {

void ConfigurableSceneSettingsController::RegisterSceneSettings(
    std::set<services::ProjectScenes> scenes, std::shared_ptr<const ui::UiSceneSettings> settings) {
    _entries.push_back({std::move(scenes), std::move(settings)});
}

void ConfigurableSceneSettingsController::AddSceneSettings(
    services::ProjectScenes scene, ui::IWindowsManager& windows) const {
    for (const Entry& entry : _entries) {
        if (entry.Scenes.contains(scene)) windows.AddUiSceneSettings(entry.Settings);
    }
}

}  // namespace shell
