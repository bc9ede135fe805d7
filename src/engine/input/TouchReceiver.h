#pragma once

#include "engine/draw/CanvasGroup.h"

namespace engine {

/// Switches input for a window: while this is disabled, its node and all below take no touches.
class TouchReceiver final : public Component, public TouchGate {
public:
    bool LetsTouchesIn() const override { return Enabled(); }
};

}  // namespace engine
