#pragma once

#include "engine/draw/Graphic.h"

#include <vector>

namespace ui {

/// The target of a button that consists of several graphics. It draws nothing itself and gives the button's
/// color to all graphics. The graphics in `_flippedAlphaGraphics` are visible when the others are hidden.
class MultiGraphicsButton : public engine::Graphic {
public:
    void Fields(engine::Visitor& visit);

    /// Adds graphics, such as those of a package. They follow the button from its next change of state on.
    void AddGraphics(const std::vector<engine::Ref<engine::Graphic>>& graphics);
    void AddInverseGraphics(const std::vector<engine::Ref<engine::Graphic>>& graphics);

    void CrossFade(engine::Color target, float seconds, bool isUnscaled, bool withAlpha) override;
    void BuildMesh(engine::MeshBuilder&) override {}
    bool IsDrawn() const override { return false; }

protected:
    std::vector<engine::Ref<engine::Graphic>> _graphics, _flippedAlphaGraphics;
};

}  // namespace ui
