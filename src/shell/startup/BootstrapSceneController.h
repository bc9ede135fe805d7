#pragma once

#include "engine/scene/Node.h"

namespace ui {
class WindowsManager;
}

namespace shell {

/// Opens the game's first screen. The splash is shown from the first picture until a level could start. New
/// players then go straight into the first level, all others into the menu.
class BootstrapSceneController final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnStart() override;

private:
    static void OnSplashPerformed();
    static void HandleColdStart();

    engine::Ref<ui::WindowsManager> _windowsManager;  // used for the splash only
};

}  // namespace shell
