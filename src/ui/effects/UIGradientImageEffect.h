#pragma once

#include "engine/draw/Graphic.h"
#include "engine/draw/Material.h"

#include <array>
#include <memory>

namespace ui {

/// Blends four colors over a graphic, one from each corner. Each pixel is mixed on its own: colors of the
/// corners alone would leave a crease where the two triangles meet. The graphic's own color is multiplied in.
///   <Image/><UIGradientImageEffect imageColor1="#FFD584" …/>
class UIGradientImageEffect final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// 1 top left, 2 top right, 3 bottom left, 4 bottom right. How clear they are doesn't matter.
    const engine::Color& ImageColor(int number) const { return _colors.at(number - 1); }
    void SetImageColor(int number, const engine::Color& color);

    void OnFields() override;
    void OnEnable() override;
    void OnDisable() override { SwapMaterials(); }

private:
    void SwapMaterials();

    std::array<engine::Color, 4> _colors{engine::Color{1, 0, 0, 1},
        engine::Color{0, 1, 0, 1},
        engine::Color{0, 0, 1, 1},
        engine::Color{1, 1, 1, 1}};
    const std::shared_ptr<engine::Material> _blend = std::make_shared<engine::Material>("corners");
    std::shared_ptr<const engine::Material> _other = _blend;  // while enabled, the graphic's own
};

}  // namespace ui
