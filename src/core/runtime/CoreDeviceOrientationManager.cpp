#include "core/runtime/CoreDeviceOrientationManager.h"

#include "core/runtime/ScreenUtils.h"
#include "engine/scene/Scenes.h"

#include <algorithm>

namespace core {

void CoreDeviceOrientationManager::Fields(engine::Visitor& visit) {
    VISIT(_phone, _tablet);
}

void CoreDeviceOrientationManager::LockOrientation(const engine::Tracked& locker) {
    if (std::find(_lockers.begin(), _lockers.end(), &locker) != _lockers.end()) return;
    _lockers.push_back(&locker);
    if (_lockers.size() > 1) return;
    Apply();
    OrientationLocked.Raise(true);
}

void CoreDeviceOrientationManager::UnlockOrientation(const engine::Tracked& locker) {
    std::erase(_lockers, &locker);
    if (!_lockers.empty()) return;
    Apply();
    OrientationLocked.Raise(false);
}

void CoreDeviceOrientationManager::Apply() const {
    const auto& allowed = ScreenUtils::IsTablet() ? _tablet : _phone;
    const bool stays = !_lockers.empty() || allowed.empty();
    engine::Device().AllowOrientations(stays ? std::vector{engine::Device().GetOrientation()} : allowed);
}

KeptOrientation::KeptOrientation() {
    if (auto* manager = engine::FindFirst<CoreDeviceOrientationManager>()) _manager = *manager;
    if (_manager) _manager->LockOrientation(*this);
}

KeptOrientation::~KeptOrientation() {
    if (_manager) _manager->UnlockOrientation(*this);
}

}  // namespace core
