#include "services/features/Feature.h"

#include "services/deeplinks/DeeplinkHandler.h"
#include "services/features/TabBarHelper.h"
#include "services/modes/IGameModeController.h"
#include "services/modes/IGameModeStrategy.h"
#include "services/modes/LevelListeners.h"
#include "services/notifications/LocalNotificationScheduler.h"
#include "services/popups/PopupTurns.h"
#include "services/scenes/ConfigurableSceneSettingsController.h"
#include "ui/windows/IWindowsManager.h"

#include <utility>

namespace services {

void Feature::AddPopups(PopupProvider popups) {
    const auto shared = std::make_shared<const PopupProvider>(std::move(popups));
    Join<PopupTurns>([shared](PopupTurns& turns) { turns.Register(shared); },
        [shared](PopupTurns& turns) { turns.Unregister(shared); });
}

void Feature::AddTab(ui::TabBarButtonType tab, std::function<void()> open) {
    Join<TabBarHelper>([tab, open = std::move(open)](TabBarHelper& tabs) { tabs.AddTab(tab, open); },
        [tab](TabBarHelper& tabs) { tabs.RemoveTab(tab); });
}

void Feature::AddDeeplinks(IDeeplinkController& deeplinks) {
    Join<DeeplinkHandler>([&deeplinks](DeeplinkHandler& handler) { handler.AddFeature(deeplinks); },
        [&deeplinks](DeeplinkHandler& handler) { handler.RemoveFeature(deeplinks); });
}

void Feature::AddReminders(ILocalNotificationProvider& reminders) {
    using Scheduler = LocalNotificationScheduler;
    Join<Scheduler>([&reminders](Scheduler& scheduler) { scheduler.Add(reminders); },
        [&reminders](Scheduler& scheduler) { scheduler.Remove(reminders); });
}

void Feature::AddWindows(std::set<ProjectScenes> scenes, std::shared_ptr<const ui::UiSceneSettings> windows) {
    using Scenes = ConfigurableSceneSettingsController;
    Join<Scenes>(
        [scenes = std::move(scenes), windows](Scenes& all) { all.RegisterSceneSettings(scenes, windows); },
        [windows](Scenes& all) { all.RemoveSceneSettings(windows); });
}

void Feature::AddMode(gameplay::GameMode mode, std::function<std::unique_ptr<IGameModeStrategy>()> make) {
    Join<IGameModeController>([mode, make = std::move(make)](
                                  IGameModeController& modes) { modes.RegisterGameModeProvider(mode, make); },
        [mode](IGameModeController& modes) { modes.UnregisterGameModeProvider(mode); });
}

void Feature::AddLevelListener(ILevelListener& listener) {
    AddTo<LevelListeners>(listener);
}

void Feature::AddScreen(ScreenToOpen screen) {
    const std::string id = screen.ScreenId;
    Join<ScreensToOpen>([screen = std::move(screen)](ScreensToOpen& screens) { screens.Add(screen); },
        [id](ScreensToOpen& screens) { screens.Remove(id); });
}

void Feature::End() {
    core::AllContexts().StopWaits(*this);
    while (!_withdrawals.empty()) {
        const auto withdraw = std::move(_withdrawals.back());
        _withdrawals.pop_back();
        withdraw();
    }
}

}  // namespace services
