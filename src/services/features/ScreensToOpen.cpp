#include "services/features/ScreensToOpen.h"

#include "services/modes/IGameScreens.h"
#include "services/scenes/SceneHelper.h"

#include <algorithm>
#include <utility>

namespace services {

void OnMainScreen(std::function<void()> open) {
    SceneHelper::LoadScene(ProjectScenes::Menu, [open = std::move(open)] {
        Screens().OpenMenu();
        open();
    });
}

void ScreensToOpen::Remove(std::string_view screenId) {
    std::erase_if(_screens, [&](const ScreenToOpen& screen) { return screen.ScreenId == screenId; });
}

const ScreenToOpen* ScreensToOpen::Find(std::string_view screenId) const {
    const auto found = std::ranges::find(_screens, screenId, &ScreenToOpen::ScreenId);
    return found == _screens.end() ? nullptr : &*found;
}

}  // namespace services
