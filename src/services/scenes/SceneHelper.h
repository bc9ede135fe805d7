#pragma once

#include "engine/base/EnumNames.h"
#include "engine/base/Event.h"

#include <functional>

namespace services {

/// The game's scenes. Each has the name of its template in `assets/scenes`.
enum class ProjectScenes { Bootstrap, Menu, Game };
constexpr auto Names(ProjectScenes) {
    using engine::Named;
    return std::array{
        Named{ProjectScenes::Bootstrap, "scenes/bootstrap"},
        Named{ProjectScenes::Menu, "scenes/menu"},
        Named{ProjectScenes::Game, "scenes/game"},
    };
}

class SceneHelper {
public:
    /// Replaces the scene in the next frame, after its windows are unloaded. The callback can use the
    /// services of the new scene. If several scenes are requested in one frame, the last one is loaded.
    static void LoadScene(ProjectScenes scene, std::function<void()> completed = {});
    /// The present scene. `Bootstrap` also stands for scenes of galleries.
    static ProjectScenes CurrentScene();
    /// The scene before the present one. `Bootstrap` if there was none.
    static ProjectScenes PreviousScene();
    static engine::Event<ProjectScenes>& OnSceneLoadedEvent();
};

}  // namespace services
