#include "screens/GameScreens.h"

#include "core/container/ProjectContext.h"
#include "screens/game/GameWindowController.h"
#include "screens/menu/MainMenuWindowController.h"
#include "screens/win/WinScreenController.h"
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

void GameScreens::OpenWin(gameplay::WinPicture picture) {
    SceneWindows().Open<WinScreenController>(std::move(picture));
}

void GameScreens::BackToWin(std::shared_ptr<ui::IWindowTransition> transition) {
    if (!SceneWindows().ReturnTo<WinScreenController>(std::move(transition))) OpenMenu();
}

void GameScreens::OpenMenu() {
    const auto open = [] {
        auto& windows = SceneWindows();
        if (!windows.ReturnTo<MainMenuWindowController>()) windows.Open<MainMenuWindowController>();
    };
    if (SceneHelper::CurrentScene() == ProjectScenes::Menu) return open();
    SceneHelper::LoadScene(ProjectScenes::Menu, open);
}

void GameScreens::NeedScreenBelow() {
    if (!SceneWindows().GetTop()) OpenMenu();
}

}  // namespace screens
