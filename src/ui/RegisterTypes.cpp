#include "ui/RegisterTypes.h"

#include "engine/data/Types.h"
#include "ui/windows/UiSceneSettings.h"
#include "ui/windows/WindowsManager.h"

namespace ui {

void RegisterTypes() {
    auto& types = engine::Types();
    types.Add<UiSceneSettings>("UiSceneSettings");
    types.Add<WindowsManager>("WindowsManager");
}

}  // namespace ui
