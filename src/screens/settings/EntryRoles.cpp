#include "screens/settings/EntryRoles.h"

#include "core/container/ProjectContext.h"
#include "engine/device/Device.h"
#include "engine/tween/Tween.h"
#include "gameplay/records/UserProfileManager.h"
#include "platform/native/IQuellAppController.h"
#include "screens/settings/SettingsEntry.h"
#include "screens/settings/SettingsWindows.h"
#include "services/analytics/ScreenActions.h"
#include "services/support/ProjectZendeskController.h"
#include "ui/windows/InputLocker.h"

#include <algorithm>
#include <stdexcept>

namespace screens {

using core::ProjectContext;
using gameplay::UserProfileManager;

namespace {

platform::IQuellAppController& App() {
    return *ProjectContext::GetInstance<platform::IQuellAppController>();
}
services::ProjectZendeskController& Support() {
    return *ProjectContext::GetInstance<services::ProjectZendeskController>();
}
bool HasTickets() {
    return ProjectContext::GetInstance<UserProfileManager>()->HasAnyZendeskTickets();
}
template <class Page>
void Open(ui::IWindowsManager& windows) {
    ui::OpenPage<Page>(windows);
}

using User = UserProfileManager;

// The ids of switches are parts of names in analytics, such as sound_on and autolock_off.
constexpr EntryRole Roles[] = {
    {.Entry = "sound", .Switch = {&User::IsSound, &User::SetIsSound, &User::IsSoundChanged}},
    {.Entry = "music", .Switch = {&User::IsMusic, &User::SetIsMusic, &User::IsMusicChanged}},
    {.Entry = "autolock", .Switch = {&User::IsAutolock, &User::SetIsAutolock, &User::IsAutolockChanged}},
    {.Entry = "vibration", .Switch = {&User::IsVibration, &User::SetIsVibration, &User::IsVibrationChanged}},

    {.Entry = "settings",
        .OpenPage = &Open<SettingsWindowController>,
        .Pane = "screens/settings/settings_pane"},
    {.Entry = "about", .OpenPage = &Open<AboutWindowController>, .Pane = "screens/settings/about_pane"},
    {.Entry = "help", .Leave = [] { Support().ShowHelpCenter(); }},
    {.Entry = "messages",
        .Leave = [] { Support().ShowUserTickets(); },
        .IsAvailable = &HasTickets,
        .News = "support",
        .IsLogged = false},
    {.Entry = "privacy_rights", .Leave = [] { App().ShowPrivacyRights(); }},
    {.Entry = "privacy_preferences", .Leave = [] { App().ShowPrivacyPreferences(); }},
};

}  // namespace

const EntryRole* FindRole(std::string_view entry) {
    const auto* role = std::ranges::find(Roles, entry, &EntryRole::Entry);
    return role == std::end(Roles) ? nullptr : role;
}

bool LeadsSomewhere(const SettingsEntry& entry) {
    const EntryRole* role = FindRole(entry.Id);
    return role ? role->Leave || role->OpenPage : !entry.Url.empty();
}

bool LeaveBy(const engine::Tracked& owner, std::string_view entry, std::string_view screenId) {
    const auto row = FindEntry(entry);
    if (!LeadsSomewhere(*row))
        throw std::logic_error("the row '" + std::string(entry) + "' leads nowhere: see EntryRoles.cpp");
    const EntryRole* role = FindRole(entry);
    if (!role) {
        ui::LockedClick(owner, screenId, [&owner, url = row->Url] {
            engine::Device().OpenUrl(url);
            // The browser takes a moment to appear. Who taps everything twice wants the page only once.
            engine::After(
                owner, 0.4f, [lock = ui::InputLocker::Lock("browser")]() mutable { lock.Unlock(); });
        });
        return true;
    }
    if (entry == "about") App().AppSettingsAboutPressed();
    if (role->IsLogged) services::SettingsAnalytics::SendScreenAction(entry, screenId);
    if (entry == "settings") services::SettingsAnalytics::SendSettingsDisplay();
    if (role->Leave) ui::LockedClick(owner, screenId, role->Leave);
    return role->Leave != nullptr;
}

}  // namespace screens
