#include "shell/startup/Start.h"

#include "core/RegisterTypes.h"
#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"
#include "gameplay/RegisterTypes.h"
#include "platform/RegisterTypes.h"
#include "screens/RegisterTypes.h"
#include "services/RegisterTypes.h"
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
    engine::Scenes().Load("scenes/bootstrap");
}

}  // namespace shell
