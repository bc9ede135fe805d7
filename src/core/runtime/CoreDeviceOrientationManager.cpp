#include "core/runtime/CoreDeviceOrientationManager.h"

#include "core/runtime/ScreenUtils.h"
#include "engine/base/Format.h"
#include "engine/scene/Scenes.h"

#include <algorithm>

namespace core {

void CoreDeviceOrientationManager::DeviceSettings::Fields(engine::Visitor& visit) {
    VISIT(Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight);
}

std::vector<engine::Orientation> CoreDeviceOrientationManager::DeviceSettings::Allowed() const {
    std::vector<engine::Orientation> allowed;
    if (Portrait) allowed.push_back(engine::Orientation::Portrait);
    if (PortraitUpsideDown) allowed.push_back(engine::Orientation::PortraitUpsideDown);
    if (LandscapeLeft) allowed.push_back(engine::Orientation::LandscapeLeft);
    if (LandscapeRight) allowed.push_back(engine::Orientation::LandscapeRight);
    return allowed;
}

std::string CoreDeviceOrientationManager::DeviceSettings::ToString() const {
    const auto text = [](bool isAllowed) { return isAllowed ? "True" : "False"; };
    return engine::Format(R"({"p":{0},"pud":{1},"le":{2},"lr":{3}})",
        text(Portrait),
        text(PortraitUpsideDown),
        text(LandscapeLeft),
        text(LandscapeRight));
}

void CoreDeviceOrientationManager::Fields(engine::Visitor& visit) {
    VISIT(_phone, _tablet);
}

const CoreDeviceOrientationManager::DeviceSettings& CoreDeviceOrientationManager::CurrentSettings() const {
    return ScreenUtils::IsTablet() ? _tablet : _phone;
}

void CoreDeviceOrientationManager::SetCurrentSettings(const DeviceSettings& settings) {
    (ScreenUtils::IsTablet() ? _tablet : _phone) = settings;
    Apply();
}

void CoreDeviceOrientationManager::LockOrientation(const engine::Tracked& locker) {
    if (std::ranges::find(_lockers, &locker) != _lockers.end()) return;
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
    const auto allowed = CurrentSettings().Allowed();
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
