#include "screens/GameScreens.h"

#include "core/container/ProjectContext.h"
#include "screens/game/GameWindowController.h"
#include "screens/menu/MainMenuWindowController.h"
#include "screens/win/WinScreenController.h"

#include <utility>

namespace screens {

namespace {

ui::IWindowsManager& SceneWindows() {
    return *core::ProjectContext::GetInstance<ui::IWindowsManager>();
}

/// False: it isn't open.
template <class Window>
bool BackTo(std::shared_ptr<ui::IWindowTransition> transition = {}) {
    auto& windows = SceneWindows();
    if (dynamic_cast<Window*>(windows.GetTop())) return true;
    if (!windows.IsOpened<Window>()) return false;
    windows.BackToSelectWindow<Window>(std::move(transition));
    return true;
}

}  // namespace

void GameScreens::OpenLevel(std::shared_ptr<gameplay::IGameData> game) {
    SceneWindows().Open<GameWindowController>(std::move(game));
}

void GameScreens::OpenWin(gameplay::WinPicture picture) {
    SceneWindows().Open<WinScreenController>(std::move(picture));
}

bool GameScreens::BackToWin(std::shared_ptr<ui::IWindowTransition> transition) {
    return BackTo<WinScreenController>(std::move(transition));
}

void GameScreens::OpenMenu() {
    if (!BackTo<MainMenuWindowController>()) SceneWindows().Open<MainMenuWindowController>();
}

}  // namespace screens
