#pragma once

#include "engine/base/EnumNames.h"
#include "engine/base/Event.h"

#include <functional>

namespace services {

/// The game's scenes. Their names are those of the templates in `assets/scenes`.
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
    /// Replaces the scene with the next frame, after its windows have been unloaded. The callback finds the
    /// new scene's services. Of several loads asked for in one frame the last one counts.
    static void LoadScene(ProjectScenes scene, std::function<void()> completed = {});
    /// `Bootstrap` also stands for scenes that aren't the game's own, such as galleries.
    static ProjectScenes CurrentScene();
    static engine::Event<ProjectScenes>& OnSceneLoadedEvent();
};

}  // namespace services
