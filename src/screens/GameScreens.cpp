#include "screens/GameScreens.h"

#include "core/container/ProjectContext.h"
#include "screens/game/GameWindowController.h"
#include "screens/menu/MainMenuWindowController.h"
#include "screens/win/WinScreenController.h"
#include "services/modes/IGameModeController.h"
#include "services/modes/IGameModeStrategy.h"
#include "services/scenes/GlobalFade.h"
#include "services/scenes/SceneHelper.h"

#include <utility>

namespace screens {

using services::GlobalFade;
using services::ProjectScenes;
using services::SceneHelper;

namespace {

ui::IWindowsManager& SceneWindows() {
    return *core::ProjectContext::GetInstance<ui::IWindowsManager>();
}

}  // namespace

void GameScreens::OpenLevel(std::shared_ptr<gameplay::IGameData> game) {
    SceneHelper::LoadScene(ProjectScenes::Game, [game] {
        GlobalFade::Instance()->Hide();
        SceneWindows().Open<GameWindowController>(game);
    });
}

void GameScreens::OpenWin(gameplay::WinPicture picture, std::shared_ptr<ui::IWindowTransition> transition) {
    SceneWindows().Open<WinScreenController>(std::move(picture), {.Transition = std::move(transition)});
}

void GameScreens::BackToWin(std::shared_ptr<ui::IWindowTransition> transition) {
    if (services::Modes().Current().ReturnToWinScreen(transition)) return;
    if (!SceneWindows().ReturnTo<WinScreenController>(std::move(transition))) OpenHome();
}

void GameScreens::OpenHome() {
    if (!services::Modes().Current().OpenMainScreen()) OpenMenu();
}

void GameScreens::OpenMenu() {
    const auto open = [] {
        auto* windows = core::ProjectContext::TryGetInstance<ui::IWindowsManager>();
        if (!windows) return;  // the game ends, and with it a popup that leads here
        if (!windows->ReturnTo<MainMenuWindowController>()) windows->Open<MainMenuWindowController>();
    };
    if (SceneHelper::CurrentScene() == ProjectScenes::Menu) return open();
    SceneHelper::LoadScene(ProjectScenes::Menu, open);
}

void GameScreens::NeedScreenBelow() {
    if (!SceneWindows().GetTop()) OpenMenu();
}

}  // namespace screens
