#include "ui/kit/MultiGraphicsButton.h"

#include <cmath>

namespace ui {

namespace {

// The alpha of a graphic that is visible when the others are hidden: 0 becomes 1, and 1 becomes 0. Other
// values stay.
float Flipped(float alpha) {
    if (alpha == 0) return 1;
    return std::abs(alpha - 1) < 0.01f ? 0 : alpha;
}

}  // namespace

void MultiGraphicsButton::Fields(engine::Visitor& visit) {
    Graphic::Fields(visit);
    VISIT(_graphics, _flippedAlphaGraphics);
}

void MultiGraphicsButton::AddGraphics(const std::vector<engine::Ref<engine::Graphic>>& graphics) {
    _graphics.insert(_graphics.end(), graphics.begin(), graphics.end());
}

void MultiGraphicsButton::AddInverseGraphics(const std::vector<engine::Ref<engine::Graphic>>& graphics) {
    _flippedAlphaGraphics.insert(_flippedAlphaGraphics.end(), graphics.begin(), graphics.end());
}

void MultiGraphicsButton::CrossFade(engine::Color target, float seconds, bool isUnscaled, bool withAlpha) {
    for (const auto& graphic : _graphics) {
        if (graphic) graphic->CrossFade(target, seconds, isUnscaled, withAlpha);
    }
    for (const auto& graphic : _flippedAlphaGraphics) {
        if (graphic) graphic->CrossFade(target.WithAlpha(Flipped(target.A)), seconds, isUnscaled, withAlpha);
    }
}

}  // namespace ui
