#include "shell/startup/BootstrapSceneController.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "gameplay/records/GameProfileManager.h"
#include "screens/splash/SplashWindow.h"
#include "services/Constants.h"
#include "services/ads/CrossPromoManager.h"
#include "services/deeplinks/DeeplinkHandler.h"
#include "services/modes/IGameScreens.h"
#include "services/modes/NextLevel.h"
#include "services/notifications/LocalNotificationScheduler.h"
#include "services/scenes/SceneHelper.h"
#include "shell/startup/FeatureListener.h"
#include "shell/startup/OpenWindow.h"
#include "ui/windows/WindowsManager.h"

namespace shell {

using core::ProjectContext;

void BootstrapSceneController::Fields(engine::Visitor& visit) {
    VISIT(_windowsManager);
}

void BootstrapSceneController::OnStart() {
    _windowsManager->Initialize(ProjectContext::GetInstance<core::LocalizationController>());
    // The device asks the player whether the game may show reminders. Earlier this question would cover the
    // one for consent, and after the splash the first lesson.
    ProjectContext::AddCallback<FeatureListener>(*this, [](FeatureListener&) {
        ProjectContext::GetInstance<services::LocalNotificationScheduler>()->RequestPermissions();
    });
    const bool isToStay = IsAsked(services::Constants::ScreenId::Splash);
    _windowsManager->Open<screens::SplashWindowController>(
        isToStay ? ui::Callback() : &BootstrapSceneController::OnSplashPerformed);
}

void BootstrapSceneController::OnSplashPerformed() {
    if (OpenAskedWindow()) return;
    const auto& profile = *ProjectContext::GetInstance<gameplay::GameProfileManager>();
    if (profile.GetLevelsCompleted(gameplay::GameMode::Default) == 0) {
        (void)services::StartNextLevel(false);
    } else {
        services::SceneHelper::LoadScene(services::ProjectScenes::Menu, &HandleColdStart);
    }
}

void BootstrapSceneController::HandleColdStart() {
    using services::DeeplinkHandler;
    auto& deeplinks = *ProjectContext::GetInstance<DeeplinkHandler>();
    const bool isOpened =
        deeplinks.TryOpenScreenFromNativeDeeplink(DeeplinkHandler::MainScreen::MayBeMissing);
    // An address that still waits for the player's test groups would be lost below an ad.
    const auto& waiting =
        ProjectContext::GetInstance<platform::IQuellDeeplinkProvider>()->GetDeeplinkString();
    if (isOpened || !waiting.empty())
        ProjectContext::GetInstance<services::CrossPromoManager>()->DoNotShowInThisSession();
    if (!isOpened) services::Screens().OpenHome();
}

}  // namespace shell
