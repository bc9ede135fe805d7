#include "ui/RegisterTypes.h"

#include "engine/data/Types.h"
#include "ui/sound/SoundSettings.h"
#include "ui/windows/SafeAreas.h"
#include "ui/windows/TransitionWindows.h"
#include "ui/windows/UiSceneSettings.h"
#include "ui/windows/WindowsManager.h"

namespace ui {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<ModalWindowBehaviour>("ModalWindowBehaviour");
    types.Add<SafeAreaBorders>("SafeAreaBorders");
    types.Add<SafeAreaContent>("SafeAreaContent");
    types.Add<SoundEngineSettingsScriptable>("SoundEngineSettingsScriptable");
    types.Add<TransitionWindowBehaviour>("TransitionWindowBehaviour");
    types.Add<UiSceneSettings>("UiSceneSettings");
    types.Add<WindowsManager>("WindowsManager");
}

}  // namespace ui
