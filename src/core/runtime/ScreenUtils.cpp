#include "core/runtime/ScreenUtils.h"

#include "core/runtime/DeviceType.h"
#include "engine/base/Singletons.h"
#include "engine/device/Device.h"

#include <map>
#include <utility>

namespace core {

namespace {

struct SmallestAreas {
    std::map<std::pair<float, float>, engine::Box> BySize;
};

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

bool ScreenUtils::IsNarrow() {
    constexpr float usualWidth = 360;
    return engine::Device().Size().X / engine::Device().Scale() < usualWidth;
}

engine::Box ScreenUtils::SafeArea() {
    const engine::Vec2 size = engine::Device().Size();
    const engine::Box area = engine::Device().SafeArea();
    auto& smallest = engine::Singleton<SmallestAreas>().BySize;
    const auto known = smallest.try_emplace({size.X, size.Y}, area).first;
    if (area.Height < known->second.Height) known->second = area;
    return known->second;
}

engine::Box ScreenUtils::ScaledSafeArea(engine::Vec2 fullScreen) {
    const engine::Vec2 screen = engine::Device().Size();
    const engine::Vec2 scale{fullScreen.X / screen.X, fullScreen.Y / screen.Y};
    const engine::Box area = SafeArea();
    return {area.X * scale.X, area.Y * scale.Y, area.Width * scale.X, area.Height * scale.Y};
}

}  // namespace core
