#include "services/features/ScreensToOpen.h"

#include <algorithm>

namespace services {

void ScreensToOpen::Remove(std::string_view screenId) {
    std::erase_if(_screens, [&](const ScreenToOpen& screen) { return screen.ScreenId == screenId; });
}

const ScreenToOpen* ScreensToOpen::Find(std::string_view screenId) const {
    const auto found = std::ranges::find(_screens, screenId, &ScreenToOpen::ScreenId);
    return found == _screens.end() ? nullptr : &*found;
}

}  // namespace services
