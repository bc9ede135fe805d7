#include "shell/startup/Start.h"

#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"
#include "platform/RegisterTypes.h"
#include "services/scenes/SceneHelper.h"
#include "shell/startup/AllTypes.h"
#include "shell/startup/BoardVerbs.h"
#include "shell/startup/EventVerbs.h"
#include "shell/startup/OpenWindow.h"
#include "shell/startup/PlayVerbs.h"
#include "shell/startup/ServiceVerbs.h"
#include "ui/themes/ThemeManager.h"

namespace shell {

void StartGame(const StartOptions& options) {
    RegisterAllTypes();
    platform::StartPlatform();
    if (!options.Theme.empty() && !ui::Themes().ShowTheme(options.Theme)) {
        engine::Log().Warning("no theme is called '" + options.Theme + "'");
    }
    if (options.Open.ends_with("_gallery") || options.Open == "color_cube") {
        engine::Scenes().Load("gallery/" + options.Open);
        return;
    }
    AddPlayVerbs();
    AddBoardVerbs();
    AddEventVerbs();
    AddServiceVerbs();
    if (!options.Open.empty()) AskForWindow(options.Open);
    engine::Scenes().Load(std::string(engine::NameOf(services::ProjectScenes::Bootstrap)));
}

}  // namespace shell
