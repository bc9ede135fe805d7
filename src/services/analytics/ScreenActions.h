#pragma once

#include <string_view>

namespace services {

/// Reports the player's choice on a screen.
class ScreenAction {
public:
    static void Send(std::string_view screen, std::string_view action);
};

/// Reports what the player does in the settings. The events say where the settings were opened: "options"
/// during a level, otherwise "me".
class SettingsAnalytics {
public:
    static void SendSettingsAction(std::string_view action);
    static void SendScreenAction(std::string_view action, std::string_view screen = CurrentPlacement());
    static void SendSettingsDisplay(std::string_view placement = CurrentPlacement());

private:
    static std::string_view CurrentPlacement();
};

}  // namespace services
