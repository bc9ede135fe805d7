#include "services/analytics/ScreenActions.h"

#include "platform/analytics/QuellMoorAnalytics.h"
#include "services/Constants.h"
#include "services/scenes/SceneHelper.h"

namespace services {

using platform::QuellMoorAnalytics;

void ScreenAction::Send(std::string_view screen, std::string_view action) {
    QuellMoorAnalytics::Create("g_screen_action")
        .AddParam("screen", screen)
        .AddParam("action", action)
        .Send();
}

std::string_view SettingsAnalytics::CurrentPlacement() {
    return SceneHelper::CurrentScene() == ProjectScenes::Game ? Constants::ScreenId::Options
                                                              : Constants::ScreenId::MeTab;
}

void SettingsAnalytics::SendSettingsAction(std::string_view action) {
    QuellMoorAnalytics::Create("g_settings_action")
        .AddParam("action", action)
        .AddParam("placement", CurrentPlacement())
        .Send();
}

void SettingsAnalytics::SendScreenAction(std::string_view action, std::string_view screen) {
    QuellMoorAnalytics::Create("g_screen_action")
        .AddParam("action", action)
        .AddParam("screen", screen)
        .Send();
}

void SettingsAnalytics::SendSettingsDisplay(std::string_view placement) {
    QuellMoorAnalytics::Create("g_settings_display").AddParam("placement", placement).Send();
}

}  // namespace services
