#pragma once

#include "core/container/SceneContext.h"
#include "services/scenes/SceneHelper.h"
#include "services/sound/GameMusic.h"

namespace ui {
class WindowsManager;
}

namespace shell {

/// The services that every scene has: windows, with those of the features, and music.
class WindowsSceneContext : public core::SceneContext {
public:
    void Fields(engine::Visitor& visit);

protected:
    void BindWindows(core::ContextBase& services, services::ProjectScenes scene);

    engine::Ref<ui::WindowsManager> _windowsManager;

private:
    services::GameMusic::Piece _music;
};

class MenuSceneContext final : public WindowsSceneContext {
    void InitContainer(core::ContextBase& services) override;
};

/// The scene of one level. The level must be chosen before the scene loads.
class GameSceneContext final : public WindowsSceneContext {
    void InitContainer(core::ContextBase& services) override;
};

}  // namespace shell
