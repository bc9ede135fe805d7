#pragma once

#include "engine/draw/Graphic.h"

#include <vector>

namespace ui {

/// The target of a button that consists of several graphics: it draws nothing itself and hands the button's
/// colors on. What is to show while the others are hidden stands among the flipped ones.
class MultiGraphicsButton : public engine::Graphic {
public:
    void Fields(engine::Visitor& visit);

    void CrossFade(engine::Color target, float seconds, bool isUnscaled, bool withAlpha) override;
    void BuildMesh(engine::MeshBuilder&) override {}
    bool IsDrawn() const override { return false; }

protected:
    std::vector<engine::Ref<engine::Graphic>> _graphics, _flippedAlphaGraphics;
};

}  // namespace ui
