#include "screens/hub/MeHub.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/Delays.h"
#include "engine/assets/Assets.h"
#include "platform/native/IQuellAppController.h"
#include "screens/settings/EntryRoles.h"
#include "screens/settings/SettingsEntry.h"
#include "services/analytics/ScreenTracker.h"
#include "services/features/IAwardsInitializer.h"
#include "services/features/NewsCounts.h"
#include "services/features/TabBarHelper.h"
#include "services/modes/IGameScreens.h"
#include "services/relayout/GlobalUIUpdateNotifier.h"
#include "ui/sound/PlaybackController.h"
#include "ui/windows/InputLocker.h"

#include <string>
#include <utility>

namespace screens {

using core::ProjectContext;
using ui::MeWindowElementSettingsBase;

namespace {

constexpr auto MeScreenId = "me";
constexpr int AwardsCard = 1;

ui::IWindowsManager& Windows() {
    return *ProjectContext::GetInstance<ui::IWindowsManager>();
}

std::shared_ptr<MeWindowElementSettingsBase> MakeAwards() {
    auto& awards = *ProjectContext::GetInstance<services::IAwardsInitializer>();
    const auto entry = awards.HubEntry();
    if (!entry) return nullptr;
    const auto track = [](const char* screen) {
        return [screen] { ProjectContext::GetInstance<services::ScreenTracker>()->TrackWindowOpen(screen); };
    };
    auto element = std::make_shared<MeWindowElementSettingsBase>(*entry);
    element->GroupId = AwardsCard;
    element->IsAvailable = [&awards] { return awards.IsAwardsFeatureEnabled(); };
    element->NewsCount = [] { return ProjectContext::GetInstance<services::NewsCounts>()->Of("awards"); };
    element->PressActionDefault = track("awards");
    element->PressActionContentBack = track(MeScreenId);
    return element;
}

}  // namespace

void MeHub::Start(
    services::GlobalUIUpdateNotifier& notifier, services::NewsCounts& news, services::TabBarHelper& tabs) {
    _tabs = &tabs;
    tabs.AddTab(ui::TabBarButtonType::Me, [this] { Open(); });
    notifier.LayoutUpdateRequested.Add(*this, &MeHub::UpdateSoon);
    news.Changed.Add(*this, &MeHub::UpdateSoon);
    SetInitialized();
}

void MeHub::UpdateSoon() {
    if (!_update.Running()) _update = core::DelayFrames(*this, [this] { RequestUpdate.Raise(); });
}

void MeHub::Open(std::shared_ptr<ui::IWindowTransition> transition) {
    if (Windows().ReturnTo<ui::MeWindowController>(transition)) return;
    auto tabs = _tabs->CreateAllButtons();
    if (tabs.size() < 2) tabs.clear();
    Windows().Open<ui::MeWindowController>({.AppStateSender = this,
                                               .TabBarButtons = std::move(tabs),
                                               .ShouldReopenContent = AllEntries()->HubKeepsPane},
        {.Transition = std::move(transition)});
}

ui::MeWindowElementsSettings MeHub::GetElementsSettings(ui::MeWindowController&) {
    ui::MeWindowElementsSettings elements;
    if (auto awards = MakeAwards()) elements.ElementsList.push_back(std::move(awards));
    for (const ui::EntrySettings& entry : MakeEntries(AllEntries()->Hub)) {
        const EntryRole* role = FindRole(entry.Id);
        const std::string_view pane = role ? role->Pane : "";
        auto element = std::make_shared<MeWindowElementSettingsBase>();
        static_cast<ui::EntrySettings&>(*element) = entry;
        element->GroupId += AwardsCard;
        element->PressActionDefault = [this, id = entry.Id, role, pane] {
            if (id == "settings")
                ProjectContext::GetInstance<platform::IQuellAppController>()->AppSettingsPressed();
            if (!LeaveBy(*this, id, MeScreenId) && pane.empty()) role->OpenPage(Windows());
        };
        if (!pane.empty()) {
            element->LocalizationKeyContentTitle = entry.TextKey;
            element->ShowContentHeaderSeparator = false;  // the page draws its own edges
            // The page has margins of its own. On wide tablets more room beside its rows makes them easier to
            // read.
            element->CustomContentPadding = ui::DeviceSpecificValue<float>{.TabletLandscape = 40};
            element->GetContentTemplateFunc = [pane] {
                return engine::Assets().Get<engine::Template>(std::string(pane));
            };
        }
        if (entry.Id == "settings") elements.DefaultElement = element;
        elements.ElementsList.push_back(std::move(element));
    }
    return elements;
}

void MeHub::OnTabBarClick(ui::TabBarButtonType type) {
    _tabs->HandleTabBarClick(type);
}

void MeHub::OnClickSound() {
    // The sound of the click is already playing if the tap leads to another app. Such a tap has locked the
    // input.
    if (ui::InputLocker::IsLocked()) return;
    ui::Playback().PlaySound(ui::SoundType::button_click);
}

void MeHub::OnBack() {
    // Nothing lies below the hub if the player has come from the calendar after a level.
    if (!Windows().Back()) services::Screens().OpenMenu();
}

}  // namespace screens
