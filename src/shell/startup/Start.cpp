#include "shell/startup/Start.h"

#include "core/RegisterTypes.h"
#include "engine/base/Log.h"
#include "engine/data/Types.h"
#include "engine/scene/Scenes.h"
#include "gameplay/RegisterTypes.h"
#include "platform/RegisterTypes.h"
#include "screens/RegisterTypes.h"
#include "services/RegisterTypes.h"
#include "services/scenes/SceneHelper.h"
#include "shell/contexts/ProjectContexts.h"
#include "shell/contexts/SceneContexts.h"
#include "shell/startup/BootstrapSceneController.h"
#include "shell/startup/FletchworkContext.h"
#include "shell/startup/OpenWindow.h"
#include "ui/RegisterTypes.h"
#include "ui/themes/ThemeManager.h"

namespace shell {

void RegisterTypes() {
    core::RegisterTypes();
    platform::RegisterTypes();
    ui::RegisterTypes();
    gameplay::RegisterTypes();
    services::RegisterTypes();
    screens::RegisterTypes();

    auto& types = engine::Types();
    types.Add<BootstrapSceneController>("BootstrapSceneController");
    types.Add<CoreLevelsContext>("CoreLevelsContext");
    types.Add<FletchworkContext>("FletchworkContext");
    types.Add<GameSceneContext>("GameSceneContext");
    types.Add<LocalizationContext>("LocalizationContext");
    types.Add<MenuSceneContext>("MenuSceneContext");
    types.Add<SoundEngineContext>("SoundEngineContext");
    types.Add<UIElementsContext>("UIElementsContext");
    types.Add<VNetworkContext>("VNetworkContext");
    types.Add<WharfContext>("WharfContext");
}

void StartGame(const StartOptions& options) {
    RegisterTypes();
    platform::StartPlatform();
    if (!options.Theme.empty() && !ui::Themes().ShowTheme(options.Theme)) {
        engine::Log().Warning("no theme is called '" + options.Theme + "'");
    }
    if (options.Open.ends_with("_gallery")) {
        engine::Scenes().Load("gallery/" + options.Open);
        return;
    }
    if (!options.Open.empty()) AskForWindow(options.Open);
    engine::Scenes().Load(std::string(engine::NameOf(services::ProjectScenes::Bootstrap)));
}

}  // namespace shell
