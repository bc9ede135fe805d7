#include "services/scenes/SceneHelper.h"

#include "core/container/ProjectContext.h"
#include "engine/base/Guarded.h"
#include "engine/base/Singletons.h"
#include "engine/scene/Scenes.h"
#include "ui/windows/IWindowsManager.h"

#include <string>
#include <utility>

namespace services {

void SceneHelper::LoadScene(ProjectScenes scene, std::function<void()> completed) {
    if (auto* windows = core::ProjectContext::TryGetInstance<ui::IWindowsManager>()) windows->Unload();
    engine::Scenes().Load(std::string(engine::NameOf(scene)), [scene, completed = std::move(completed)] {
        if (completed) engine::Guarded("after a scene was loaded", completed);
        OnSceneLoadedEvent().Raise(scene);
    });
}

ProjectScenes SceneHelper::CurrentScene() {
    return engine::FromName<ProjectScenes>(engine::Scenes().Current()).value_or(ProjectScenes::Bootstrap);
}

engine::Event<ProjectScenes>& SceneHelper::OnSceneLoadedEvent() {
    struct SceneEvents {
        engine::Event<ProjectScenes> Loaded;
    };
    return engine::Singleton<SceneEvents>().Loaded;
}

}  // namespace services
