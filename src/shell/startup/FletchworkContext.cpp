#include "shell/startup/FletchworkContext.h"

#include "banners/cards/WinScreenWidgetsProvidersRegistry.h"
#include "banners/carousel/BannersProviderController.h"
#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "core/storage/LocalStorage.h"
#include "engine/assets/Assets.h"
#include "engine/base/Guarded.h"
#include "engine/device/Device.h"
#include "engine/run/Posted.h"
#include "gameplay/HapticController.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "gameplay/records/StorageCare.h"
#include "gameplay/records/SystemProfileManager.h"
#include "gameplay/records/UserProfileManager.h"
#include "platform/config/QuellAbController.h"
#include "platform/config/QuellConfig.h"
#include "platform/native/QuellAppController.h"
#include "platform/native/QuellDeeplinkProvider.h"
#include "platform/native/QuellUtils.h"
#include "platform/native/QuellZendesk.h"
#include "screens/GameScreens.h"
#include "screens/hub/MeHub.h"
#include "screens/rateus/RateUsUiAdapter.h"
#include "screens/rewarded/RewardedUiAdapter.h"
#include "screens/settings/DataRemoval.h"
#include "services/ads/AdsStateHandler.h"
#include "services/ads/CrossPromoManager.h"
#include "services/ads/FletchworkAdsManager.h"
#include "services/ads/OnProgressInterManager.h"
#include "services/ads/OnProgressInterShowSettingsProvider.h"
#include "services/analytics/MarketingAnalyticsEventsSender.h"
#include "services/analytics/ScreenTracker.h"
#include "services/deeplinks/DeeplinkHandler.h"
#include "services/features/NewsCounts.h"
#include "services/features/ScreensToOpen.h"
#include "services/features/TabBarHelper.h"
#include "services/modes/GameModeController.h"
#include "services/modes/LevelListeners.h"
#include "services/notifications/DefaultLocalNotificationProvider.h"
#include "services/notifications/LocalNotificationScheduler.h"
#include "services/popups/PopupHelper.h"
#include "services/popups/PopupTurns.h"
#include "services/rateus/RateUsController.h"
#include "services/relayout/GlobalUIUpdateNotifier.h"
#include "services/rewarded/RewardedFacade.h"
#include "services/scenes/ConfigurableSceneSettingsController.h"
#include "services/statusbar/StatusBarController.h"
#include "services/support/ProjectZendeskController.h"
#include "shell/contexts/WindowsManagersResolver.h"
#include "shell/features/Features.h"
#include "shell/startup/FeatureListener.h"
#include "shell/startup/OpenWindow.h"
#include "ui/windows/WindowsManager.h"

#include <memory>

namespace shell {

using core::Arguments;
using core::ContextBase;
using std::make_unique;

void FletchworkContext::Fields(engine::Visitor& visit) {
    VISIT(_backupsToKeep);
}

void FletchworkContext::InitContainer(ContextBase& services) {
    constexpr int framesPerSecond = 60;
    engine::Device().FrameRate = framesPerSecond;
    BindPlatform(services);
    BindPlayer(services);
    BindAds(services);
    BindGame(services);
    BindFeatures(services);
    services.Bind(make_unique<FeatureListener>());
}

void FletchworkContext::BindPlatform(ContextBase& services) {
    using namespace platform;
    auto& app = services.Bind<IQuellAppController>(make_unique<QuellAppController>());
    services.Bind<IConfigController>(make_unique<QuellConfig>());
    services.Bind<IQuellAbController>(make_unique<QuellAbController>());
    auto& utils = services.Bind<IQuellUtils>(make_unique<QuellUtils>());
    services.Bind<IQuellZendesk>(
        make_unique<QuellZendesk>(*engine::Assets().Get<TicketFields>("settings/ticket_fields")));
    services.Bind(make_unique<services::ProjectZendeskController>());
    services.Bind(make_unique<WindowsManagersResolver>(app, utils));

    auto& links = services.Bind<IQuellDeeplinkProvider>(make_unique<QuellDeeplinkProvider>());
    services.Bind(make_unique<services::DeeplinkHandler>(links));
}

void FletchworkContext::BindPlayer(ContextBase& services) const {
    using namespace gameplay;
    auto& storage = services.Bind(
        make_unique<core::LocalStorage>(core::LocalStorageConfig{.BackupsToKeep = _backupsToKeep}));
    KeepInStepWithApp(storage);
    services.Bind(make_unique<UserProfileManager>(storage));
    services.Bind(make_unique<GameProfileManager>(storage));
    services.Bind(make_unique<SystemProfileManager>(storage));
    services.Bind(make_unique<GameSaveRegistry>(storage));
    services.Bind<HapticController>(Arguments<UserProfileManager>());
}

void FletchworkContext::BindAds(ContextBase& services) {
    using namespace services;
    services.Bind<platform::IAdsManager, platform::AdsManager, FletchworkAdsManager>(
        make_unique<FletchworkAdsManager>());
    services.Bind(make_unique<AdsStateHandler>());
    services.Bind(make_unique<CrossPromoManager>());
    services.Bind(make_unique<OnProgressInterShowSettingsProvider>());
    services.Bind(make_unique<OnProgressInterManager>());
    services.Bind(
        make_unique<RewardedFacade>(engine::Assets().Get<RewardedManagerSettings>("screens/rewarded/rewards"),
            make_unique<screens::RewardedUiAdapter>()));
}

void FletchworkContext::BindGame(ContextBase& services) {
    using namespace services;
    services.Bind<IGameScreens>(make_unique<screens::GameScreens>());
    services.Bind(make_unique<LevelListeners>());
    services.Bind<IGameModeController, gameplay::ILevelOutcome, GameModeController>(
        make_unique<GameModeController>());
    services.Bind(make_unique<GlobalUIUpdateNotifier>());
    services.Bind(make_unique<StatusBarController>());
    services.Bind<LocalNotificationScheduler>(
        Arguments<platform::IQuellUtils, gameplay::UserProfileManager>());
    services.Bind<DefaultLocalNotificationProvider>(
        Arguments<LocalNotificationScheduler, core::LocalizationController, gameplay::UserProfileManager>());
    services.Bind(make_unique<RateUsController>(
        *engine::Assets().Get<RateUsConfig>("settings/rate_us"), make_unique<screens::RateUsUiAdapter>()));
    services.Bind(make_unique<ScreenTracker>());
    services.Bind<MarketingAnalyticsEventsSender>(Arguments<gameplay::GameProfileManager>());
}

/// Shows a popup when a window has failed to open. That window is closed by then.
static void TellOfFailures(services::PopupTurns& popups) {
    const auto isTelling = std::make_shared<bool>(false);
    const auto tell = [isTelling] {
        *isTelling = true;
        engine::Guarded("the popup that tells of failures", [] {
            core::ProjectContext::GetInstance<ui::IWindowsManager>()->Open<ui::QuellPopupController>(
                services::PopupHelper::CreateSmthWrongPopupData(), {.IsPopup = true});
        });
        *isTelling = false;  // reset even after an exception, or later failures wouldn't be reported
    };
    ui::WindowsManager::Static().OpeningFailed.Add(popups, [&popups, isTelling, tell](ui::IWindowsManager&) {
        if (*isTelling) return;  // the popup itself has failed to open, and would fail again in every frame
        engine::Post(engine::Guard(popups, [&popups, tell] { popups.ShowInTurn(tell); }));
    });
}

void FletchworkContext::BindFeatures(ContextBase& services) {
    using namespace services;
    services.Bind(make_unique<ConfigurableSceneSettingsController>());
    services.Bind(make_unique<banners::WinScreenWidgetsProvidersRegistry>());
    services.Bind(make_unique<banners::BannersProviderController>());
    services.Bind(make_unique<TabBarHelper>());
    services.Bind(make_unique<NewsCounts>());
    services.Bind(make_unique<screens::MeHub>());
    services.Bind(make_unique<screens::DataRemoval>());
    TellOfFailures(services.Bind(make_unique<PopupTurns>()));
    AddGameScreens(services.Bind(make_unique<ScreensToOpen>()));
    JoinFeatures(services);
}

}  // namespace shell
