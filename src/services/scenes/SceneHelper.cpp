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

struct SceneChanges {
    engine::Event<ProjectScenes> Loaded;
    ProjectScenes Previous = ProjectScenes::Bootstrap;
};

}  // namespace

void SceneHelper::LoadScene(ProjectScenes scene, std::function<void()> completed) {
    if (auto* windows = core::ProjectContext::TryGetInstance<ui::IWindowsManager>()) windows->Unload();
    const auto loaded = [scene, before = CurrentScene(), completed = std::move(completed)] {
        engine::Singleton<SceneChanges>().Previous = before;
        if (completed) engine::Guarded("after a scene was loaded", completed);
        OnSceneLoadedEvent().Raise(scene);
    };
    engine::Scenes().Load(std::string(engine::NameOf(scene)), loaded);
}

ProjectScenes SceneHelper::CurrentScene() {
    return engine::FromName<ProjectScenes>(engine::Scenes().Current()).value_or(ProjectScenes::Bootstrap);
}

ProjectScenes SceneHelper::PreviousScene() {
    return engine::Singleton<SceneChanges>().Previous;
}

engine::Event<ProjectScenes>& SceneHelper::OnSceneLoadedEvent() {
    return engine::Singleton<SceneChanges>().Loaded;
}

}  // namespace services
