#pragma once

#include "engine/draw/Graphic.h"
#include "engine/draw/Material.h"

#include <array>
#include <memory>

namespace ui {

/// Mixes four colors over a graphic, one from each corner. The shader mixes them for each pixel, because
/// colors at the corners alone would show a line where the two triangles meet. The graphic's own color is
/// multiplied in.
///   <Image/><UIGradientImageEffect imageColor1="#FFD584" …/>
class UIGradientImageEffect final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Color 1 is top left, 2 top right, 3 bottom left, 4 bottom right. The alpha of these colors isn't used.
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
    // Keeps the graphic's own material while this effect is on. The graphic gets it back afterwards.
    std::shared_ptr<const engine::Material> _other = _blend;
};

}  // namespace ui
