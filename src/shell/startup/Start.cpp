#include "shell/startup/Start.h"

#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scenes.h"
#include "platform/RegisterTypes.h"
#include "platform/native/QuellUtils.h"
#include "services/scenes/SceneHelper.h"
#include "shell/startup/AllTypes.h"
#include "shell/startup/OpenWindow.h"
#include "shell/startup/Verbs.h"
#include "ui/themes/ThemeManager.h"

namespace shell {

namespace {

/// Makes the signs in the device's status bar readable on the theme's background. Galleries need this,
/// because they start without the service that does it in the game.
class GalleryStatusBar final : public engine::Tracked {
public:
    GalleryStatusBar() {
        ui::Themes().OnThemeChanged.Add(*this, &GalleryStatusBar::Paint);
        Paint();
    }

private:
    void Paint() {
        if (const auto style = ui::Themes().GetStatusBarStyle(true)) _device.SetStatusBar(*style);
    }
    platform::QuellUtils _device;
};

}  // namespace

void StartGame(const StartOptions& options) {
    RegisterAllTypes();
    platform::StartPlatform();
    if (!options.Theme.empty() && !ui::Themes().ShowTheme(options.Theme)) {
        engine::Log().Warning("no theme is called '" + options.Theme + "'");
    }
    if (const auto ground = ui::Themes().GetColor("air-bottom"_color)) engine::Screen().Fill(*ground);
    if (options.Open.ends_with("_gallery") || options.Open == "color_cube") {
        engine::Scenes().Load("gallery/" + options.Open);
        engine::Singleton<GalleryStatusBar>();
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
