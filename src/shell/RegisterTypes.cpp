#include "shell/RegisterTypes.h"

#include "engine/data/Types.h"
#include "shell/contexts/ProjectContexts.h"
#include "shell/contexts/SceneContexts.h"
#include "shell/startup/BootstrapSceneController.h"
#include "shell/startup/FletchworkContext.h"

namespace shell {

void RegisterTypes() {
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

}  // namespace shell
