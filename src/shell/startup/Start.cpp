#include "shell/startup/Start.h"

#include "core/RegisterTypes.h"
#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"
#include "gameplay/RegisterTypes.h"
#include "platform/RegisterTypes.h"
#include "screens/RegisterTypes.h"
#include "services/RegisterTypes.h"
#include "services/scenes/SceneHelper.h"
#include "shell/RegisterTypes.h"
#include "shell/startup/BoardVerbs.h"
#include "shell/startup/OpenWindow.h"
#include "shell/startup/PlayVerbs.h"
#include "ui/RegisterTypes.h"
#include "ui/themes/ThemeManager.h"

namespace shell {

void StartGame(const StartOptions& options) {
    core::RegisterTypes();
    platform::RegisterTypes();
    ui::RegisterTypes();
    gameplay::RegisterTypes();
    services::RegisterTypes();
    screens::RegisterTypes();
    RegisterTypes();
    platform::StartPlatform();
    if (!options.Theme.empty() && !ui::Themes().ShowTheme(options.Theme)) {
        engine::Log().Warning("no theme is called '" + options.Theme + "'");
    }
    if (options.Open.ends_with("_gallery")) {
        engine::Scenes().Load("gallery/" + options.Open);
        return;
    }
    AddPlayVerbs();
    AddBoardVerbs();
    if (!options.Open.empty()) AskForWindow(options.Open);
    engine::Scenes().Load(std::string(engine::NameOf(services::ProjectScenes::Bootstrap)));
}

}  // namespace shell
