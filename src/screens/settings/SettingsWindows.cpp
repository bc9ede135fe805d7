#include "screens/settings/SettingsWindows.h"

#include "core/container/ProjectContext.h"
#include "gameplay/records/UserProfileManager.h"
#include "platform/native/IQuellAppController.h"
#include "services/Constants.h"
#include "services/analytics/ScreenActions.h"
#include "ui/sound/PlaybackController.h"

#include <set>

namespace screens {

using core::ProjectContext;
namespace ScreenIds = services::Constants::ScreenId;

std::string OptionsWindowController::ScreenId() const {
    return std::string(ScreenIds::Options);
}
std::string SettingsWindowController::ScreenId() const {
    return std::string(ScreenIds::Settings);
}
std::string AboutWindowController::ScreenId() const {
    return std::string(ScreenIds::About);
}
std::string LegacySettingsWindowController::ScreenId() const {
    return std::string(ScreenIds::Settings);
}

// For some rows of this page, analytics get a second event when the player taps them.
void LegacySettingsWindowController::OnInit() {
    using services::SettingsAnalytics;
    Cards().Tapped.Add(*this, [](const std::string& entry) {
        static const std::set<std::string_view> told{
            "help", "about", "privacy_rights", "privacy_preferences"};
        if (told.contains(entry)) SettingsAnalytics::SendSettingsAction(entry);
    });
    ProjectContext::GetInstance<gameplay::UserProfileManager>()->IsAutolockChanged.Add(
        *this, [this](bool isOn) {
            if (IsSubscribed()) SettingsAnalytics::SendSettingsAction(isOn ? "autolock_on" : "autolock_off");
        });
}

void OpenOptions(ui::IWindowsManager& windows, std::string_view screen) {
    ui::Playback().PlaySound(ui::SoundType::button_click);
    ProjectContext::GetInstance<platform::IQuellAppController>()->AppSettingsPressed();
    if (!screen.empty()) services::ScreenAction::Send(screen, "settings");
    ui::OpenPage<OptionsWindowController>(windows);
}

}  // namespace screens
