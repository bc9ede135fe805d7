#pragma once

#include "engine/scene/Component.h"
#include "engine/text/TextLayout.h"

namespace core {

/// Whether a node is drawn mirrored. Whole windows are, in languages that run from right to left.
bool IsMirrored(const engine::Node& node);

/// Exchanges left and right in the alignment of a text, and keeps all else.
engine::TextAlign SwapSides(engine::TextAlign align);

/// Keeps its node from being mirrored together with its window: for a clock or the game's board. In rows,
/// columns and grids, its pivot must be in the middle.
class LocalizedRectTransform final : public engine::Component {
public:
    void OnCreate() override { Turn(); }
    void OnStart() override { Turn(); }
    void OnLate(float) override { Turn(); }

private:
    void Turn();
};

}  // namespace core
