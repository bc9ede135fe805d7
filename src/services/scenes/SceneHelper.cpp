#include "services/scenes/SceneHelper.h"

#include "core/container/ProjectContext.h"
#include "engine/base/Guarded.h"
#include "engine/base/Singletons.h"
#include "engine/scene/Scenes.h"
#include "ui/windows/IWindowsManager.h"

#include <string>
#include <utility>

namespace services {

namespace {

ProjectScenes SceneNamed(const std::string& name) {
    return engine::FromName<ProjectScenes>(name).value_or(ProjectScenes::Bootstrap);
}

}  // namespace

void SceneHelper::LoadScene(ProjectScenes scene, std::function<void()> completed) {
    if (auto* windows = core::ProjectContext::TryGetInstance<ui::IWindowsManager>()) windows->Unload();
    const auto loaded = [scene, completed = std::move(completed)] {
        if (completed) engine::Guarded("after a scene was loaded", completed);
        OnSceneLoadedEvent().Raise(scene);
    };
    engine::Scenes().Load(std::string(engine::NameOf(scene)), loaded);
}

ProjectScenes SceneHelper::CurrentScene() {
    return SceneNamed(engine::Scenes().Current());
}

ProjectScenes SceneHelper::PreviousScene() {
    return SceneNamed(engine::Scenes().Previous());
}

engine::Event<ProjectScenes>& SceneHelper::OnSceneLoadedEvent() {
    return engine::Singleton<engine::Event<ProjectScenes>>();
}

}  // namespace services
