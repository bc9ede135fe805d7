#include "platform/ads/BannerRectHandler.h"

#include "engine/device/Device.h"
#include "engine/draw/Camera.h"
#include "engine/layout/Rect.h"
#include "engine/scene/Node.h"
#include "platform/ads/IAdsManager.h"

#include <algorithm>

namespace platform {

engine::Box GetNativeAdPos(const engine::Box& pixels, engine::Vec2 screen) {
    const engine::Vec2 min = pixels.Min(), max = pixels.Max();
    const float x = min.X / screen.X;
    const float width = (max.X - min.X) / screen.X;
    return {x > 0.5f ? 0 : x, 1 - max.Y / screen.Y, width < 0.5f ? 1 : width, (max.Y - min.Y) / screen.Y};
}

void BannerRectHandler::Apply(IAdsManager& ads) const {
    const auto corners = GetNode().Get<engine::Rect>()->WorldCorners();
    engine::Vec2 min = engine::WorldToScreen(corners[0]), max = min;
    for (const engine::Vec2 corner : corners) {
        const engine::Vec2 point = engine::WorldToScreen(corner);
        min = {std::min(min.X, point.X), std::min(min.Y, point.Y)};
        max = {std::max(max.X, point.X), std::max(max.Y, point.Y)};
    }
    ads.SetBannerNormalizedRect(GetNativeAdPos(engine::Box::FromMinMax(min, max), engine::Device().Size()));
}

}  // namespace platform
