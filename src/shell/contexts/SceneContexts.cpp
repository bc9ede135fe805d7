#include "shell/contexts/SceneContexts.h"

#include "core/container/ProjectContext.h"
#include "core/localization/LocalizationController.h"
#include "core/storage/LocalStorage.h"
#include "gameplay/board/GameController.h"
#include "gameplay/board/GameDataProgressTracker.h"
#include "gameplay/records/GameProfileManager.h"
#include "gameplay/records/GameSaveRegistry.h"
#include "platform/native/IQuellAppController.h"
#include "services/Constants.h"
#include "services/analytics/GameAnalyticsController.h"
#include "services/analytics/GameAnalyticsTimeController.h"
#include "services/analytics/ScreenTracker.h"
#include "services/modes/IGameModeController.h"
#include "services/scenes/ConfigurableSceneSettingsController.h"
#include "shell/contexts/AutoLockController.h"
#include "ui/windows/WindowsManager.h"

#include <stdexcept>

namespace shell {

using core::Arguments;
using core::ProjectContext;
using services::ProjectScenes;

void WindowsSceneContext::Fields(engine::Visitor& visit) {
    VISIT(_windowsManager, _music);
}

void WindowsSceneContext::BindWindows(core::ContextBase& services, ProjectScenes scene) {
    _windowsManager->Initialize(ProjectContext::GetInstance<core::LocalizationController>());
    services.Bind<ui::IWindowsManager, ui::WindowsManager>(*_windowsManager);
    ProjectContext::GetInstance<services::ConfigurableSceneSettingsController>()->AddSceneSettings(
        scene, *_windowsManager);
    ProjectContext::GetInstance<services::GameMusic>()->Play(_music);
}

void MenuSceneContext::InitContainer(core::ContextBase& services) {
    BindWindows(services, ProjectScenes::Menu);
}

void GameSceneContext::InitContainer(core::ContextBase& services) {
    using namespace gameplay;
    BindWindows(services, ProjectScenes::Game);

    const auto game = services::Modes().CurrentGame();
    if (!game) throw std::logic_error("the game scene needs a level: see RequestGameStart");
    auto& saves = *ProjectContext::GetInstance<GameSaveRegistry>();
    services.Bind(saves.GetManager(game->GameMode(), game->SaveName()));
    services.Bind(saves.GetTimeManager(game->GameMode(), game->SaveName()));

    services.Bind<services::GameAnalyticsTimeController>(
        Arguments<GameSaveDataManager, GameTimeDataManager, platform::IQuellAppController>());
    services.Bind<GameController>(Arguments<core::LocalStorage,
        ILevelOutcome,
        GameProfileManager,
        GameSaveDataManager,
        GameTimeDataManager,
        HapticController>());
    services.Bind<GameDataProgressTracker>(Arguments<GameController, GameSaveDataManager, ILevelOutcome>());
    services.Bind<services::GameAnalyticsController>(Arguments<GameSaveDataManager,
        services::ScreenTracker,
        services::IGameModeController,
        GameProfileManager,
        GameTimeDataManager,
        GameController>());

    using namespace services::Constants::ScreenId;
    services.Bind(std::make_unique<AutoLockController>(*_windowsManager,
        std::set<std::string, std::less<>>{
            std::string(GameScreen), std::string(Options), std::string(Settings), std::string(About)}));
}

}  // namespace shell
