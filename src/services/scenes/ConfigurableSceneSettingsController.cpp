#include "services/scenes/ConfigurableSceneSettingsController.h"

#include "core/container/ProjectContext.h"
#include "ui/windows/IWindowsManager.h"

#include <utility>

namespace services {

namespace {

ui::IWindowsManager* PresentWindows() {
    return core::ProjectContext::TryGetInstance<ui::IWindowsManager>();
}

}  // namespace

void ConfigurableSceneSettingsController::RegisterSceneSettings(
    std::set<ProjectScenes> scenes, Settings settings) {
    auto* windows = PresentWindows();
    if (windows && scenes.contains(SceneHelper::CurrentScene())) windows->AddUiSceneSettings(settings);
    _entries.push_back({std::move(scenes), std::move(settings)});
}

void ConfigurableSceneSettingsController::RemoveSceneSettings(const Settings& settings) {
    std::erase_if(_entries, [&](const Entry& entry) { return entry.Windows == settings; });
    if (auto* windows = PresentWindows()) windows->RemoveSceneSettings(settings);
}

void ConfigurableSceneSettingsController::AddSceneSettings(
    ProjectScenes scene, ui::IWindowsManager& windows) const {
    for (const Entry& entry : _entries) {
        if (entry.Scenes.contains(scene)) windows.AddUiSceneSettings(entry.Windows);
    }
}

}  // namespace services
