#include "screens/settings/SettingsCards.h"

#include "core/container/ProjectContext.h"
#include "gameplay/HapticController.h"
#include "gameplay/records/UserProfileManager.h"
#include "screens/settings/EntryRoles.h"
#include "screens/settings/SettingsEntry.h"
#include "services/analytics/ScreenActions.h"
#include "services/features/NewsCounts.h"
#include "services/notifier/GlobalUIUpdateNotifier.h"
#include "ui/sound/PlaybackController.h"
#include "ui/windows/PageWindow.h"

#include <utility>

namespace screens {

using core::ProjectContext;

namespace {
gameplay::UserProfileManager& Profile() {
    return *ProjectContext::GetInstance<gameplay::UserProfileManager>();
}
}  // namespace

void SettingsCards::Fields(engine::Visitor& visit) {
    VISIT(_cards, _screenId);
}

void SettingsCards::OnCreate() {
    auto& cards = *Get<ui::EntryCards>();
    auto entries = MakeEntries(_cards);
    for (const ui::EntrySettings& entry : entries) {
        const EntryRole* role = FindRole(entry.Id);
        if (!role || !role->Switch.IsOn) continue;
        _switches.push_back(entry.Id);
        (Profile().*role->Switch.Changed).Add(*this, [&cards, id = entry.Id](bool isOn) {
            cards.Row(id).SetIsOn(isOn, true);
        });
    }
    cards.SetEntries(std::move(entries));
    cards.Tapped.Add(*this, &SettingsCards::Tap);
    const auto update = [&cards] { cards.Update(); };
    ProjectContext::GetInstance<services::GlobalUIUpdateNotifier>()->LayoutUpdateRequested.Add(*this, update);
    ProjectContext::GetInstance<services::NewsCounts>()->Changed.Add(*this, update);
}

void SettingsCards::OnEnable() {
    auto& cards = *Get<ui::EntryCards>();
    cards.Update();
    for (const std::string& id : _switches) {
        cards.Row(id).SetIsOn((Profile().*FindRole(id)->Switch.IsOn)());
    }
}

void SettingsCards::Tap(const std::string& entry) {
    const EntryRole* role = FindRole(entry);
    if (role && role->Switch.IsOn) {
        ui::Playback().PlaySound(ui::SoundType::button_click);
        const bool isOn = Get<ui::EntryCards>()->Row(entry).IsOn();  // the switch has moved already
        (Profile().*role->Switch.Set)(isOn);
        services::SettingsAnalytics::SendSettingsAction(entry + (isOn ? "_on" : "_off"));
        // The device vibrates when the player switches vibration on.
        if (entry == "vibration" && isOn) {
            ProjectContext::GetInstance<gameplay::HapticController>()->Play(engine::HapticPattern::Selection);
        }
        return;
    }
    const auto* page = Get<ui::PageWindow>();
    if (LeaveBy(*this, entry, page ? page->ScreenId() : _screenId)) return;
    ui::Playback().PlaySound(ui::SoundType::button_click);
    role->OpenPage(*ProjectContext::GetInstance<ui::IWindowsManager>());
}

}  // namespace screens
