#pragma once

#include "engine/scene/Component.h"
#include "engine/text/TextLayout.h"

namespace core {

/// Whether the node is drawn mirrored. For languages that run from right to left whole windows are.
bool IsMirrored(const engine::Node& node);

/// Left becomes right, the rest stays.
engine::TextAlign SwapSides(engine::TextAlign align);

/// Turns its node back where a window is mirrored: for what has only one right way round, such as a clock or
/// the game's board. Within rows, columns and grids its pivot must be in the middle.
class LocalizedRectTransform final : public engine::Component {
public:
    void OnCreate() override { Turn(); }
    void OnStart() override { Turn(); }
    void OnLate(float) override { Turn(); }

private:
    void Turn();
};

}  // namespace core
