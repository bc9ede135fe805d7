#include "core/runtime/ScreenUtils.h"

#include "core/runtime/DeviceType.h"
#include "engine/base/Singletons.h"
#include "engine/device/Device.h"

#include <map>
#include <optional>
#include <utility>

namespace core {

namespace {

struct SafeAreaState {
    std::map<std::pair<float, float>, engine::Box> SmallestBySize;
    std::optional<int> BottomUnits;  // the margin that code has set
    bool IsPaused = false;
    engine::Edges Margins;  // as the device has told them last, in pixels
    engine::Vec2 Size;      // of the screen at that time
};

SafeAreaState& SafeAreas() {
    return engine::Singleton<SafeAreaState>();
}

void AskForMargins(SafeAreaState& state) {
    const engine::Vec2 size = engine::Device().Size();
    const engine::Box area = engine::Device().SafeArea();
    const float bottom =
        state.BottomUnits ? static_cast<float>(*state.BottomUnits) * engine::Device().Scale() : area.Y;
    state.Margins = {area.X, size.X - area.X - area.Width, size.Y - area.Y - area.Height, bottom};
    state.Size = size;
}

}  // namespace

bool ScreenUtils::IsTablet() {
    return IsTablet(engine::Device().Size(), engine::Device().Dpi());
}

bool ScreenUtils::IsTablet(engine::Vec2 size, float dpi) {
    return DeviceTypeOf(size, dpi) == TypeOfMobileDevice::Tablet;
}

bool ScreenUtils::IsLandscape() {
    const engine::Vec2 size = engine::Device().Size();
    return size.X > size.Y;
}

float ScreenUtils::Width() {
    return engine::Device().Size().X / engine::Device().Scale();
}

engine::Box ScreenUtils::SafeArea() {
    SafeAreaState& state = SafeAreas();
    if (!state.IsPaused) AskForMargins(state);
    const engine::Vec2 size = engine::Device().Size();
    const engine::Edges& margins = state.Margins;
    const engine::Box area{margins.Left, margins.Bottom, size.X - margins.Width(), size.Y - margins.Height()};
    // Margins that were told before the screen turned hold only until the end of the pause.
    if (state.BottomUnits || state.Size != size) return area;
    const auto known = state.SmallestBySize.try_emplace({size.X, size.Y}, area).first;
    if (area.Height < known->second.Height) known->second = area;
    return known->second;
}

engine::Box ScreenUtils::SafeAreaForce() {
    AskForMargins(SafeAreas());
    return SafeArea();
}

bool ScreenUtils::PauseSafeAreaUpdate() {
    return SafeAreas().IsPaused;
}

void ScreenUtils::SetPauseSafeAreaUpdate(bool isPaused) {
    SafeAreas().IsPaused = isPaused;
}

void ScreenUtils::SetAndroidBottomSafeArea(int units) {
    SafeAreas() = {};
    SafeAreas().BottomUnits = units;
}

engine::Box ScreenUtils::ScaledSafeArea(engine::Vec2 fullScreen) {
    const engine::Vec2 screen = engine::Device().Size();
    const engine::Vec2 scale{fullScreen.X / screen.X, fullScreen.Y / screen.Y};
    const engine::Box area = SafeArea();
    return {area.X * scale.X, area.Y * scale.Y, area.Width * scale.X, area.Height * scale.Y};
}

}  // namespace core
