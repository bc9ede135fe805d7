#pragma once

#include "engine/scene/Node.h"

namespace ui {
class WindowsManager;
}

namespace shell {

/// Takes the player from the icon into the game: the splash stands from the first picture on and stays until
/// a level could start. Who has never won one goes straight into the first; everybody else sees the menu.
class BootstrapSceneController final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnStart() override;

private:
    static void OnSplashPerformed();
    static void HandleColdStart();

    engine::Ref<ui::WindowsManager> _windowsManager;  // only for the splash
};

}  // namespace shell
