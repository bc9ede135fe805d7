#include "engine/draw/MaskPicture.h"

#include "engine/base/Singletons.h"

#include <cmath>

namespace engine {

namespace {

/// The pictures that draw calls still use.
struct LivingMasks {
    std::vector<std::weak_ptr<const MaskPicture>> All;
};

Box AreaOf(const DrawList& shape, Box around) {
    if (shape.Vertices.empty()) return {};
    Vec2 min = around.Max(), max = around.Min();
    for (const DrawnVertex& vertex : shape.Vertices) {
        min = {std::min(min.X, vertex.Position.X), std::min(min.Y, vertex.Position.Y)};
        max = {std::max(max.X, vertex.Position.X), std::max(max.Y, vertex.Position.Y)};
    }
    return around.Overlap(
        Box::FromMinMax({std::floor(min.X), std::floor(min.Y)}, {std::ceil(max.X), std::ceil(max.Y)}));
}

}  // namespace

std::shared_ptr<const MaskPicture> FindMask(DrawList shape, Box around) {
    const Box area = AreaOf(shape, around);
    auto& living = Singleton<LivingMasks>().All;
    std::erase_if(living, [](const auto& mask) { return mask.expired(); });
    for (const auto& each : living) {
        const auto mask = each.lock();
        if (mask->Area == area && mask->Shape == shape) return mask;
    }
    auto mask = std::make_shared<const MaskPicture>(MaskPicture{std::move(shape), area, nullptr});
    living.push_back(mask);
    return mask;
}

}  // namespace engine
