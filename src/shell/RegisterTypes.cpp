#include "shell/RegisterTypes.h"

#include "engine/data/Types.h"
#include "shell/contexts/ProjectContexts.h"
#include "shell/contexts/SceneContexts.h"
#include "shell/startup/BootstrapSceneController.h"
#include "shell/startup/FletchworkContext.h"

namespace shell {

void RegisterTypes() {
    engine::Types()
        .Add<BootstrapSceneController,
            CoreLevelsContext,
            FletchworkContext,
            GameSceneContext,
            LocalizationContext,
            MenuSceneContext,
            SoundEngineContext,
            UIElementsContext,
            VNetworkContext,
            WharfContext>();
}

}  // namespace shell
