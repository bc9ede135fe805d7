#pragma once

#include "core/container/SceneContext.h"
#include "services/scenes/SceneHelper.h"
#include "services/sound/GameMusic.h"

namespace ui {
class WindowsManager;
}

namespace shell {

/// What the game's scenes have in common: windows, those of the features among them, and music.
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

/// The scene of one level. The level that is about to be played must be known before it loads.
class GameSceneContext final : public WindowsSceneContext {
    void InitContainer(core::ContextBase& services) override;
};

}  // namespace shell
