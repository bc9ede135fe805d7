#pragma once

#include "engine/draw/CanvasGroup.h"

namespace engine {

/// A window's switch for input: while disabled, nothing on its node or below can be touched.
class TouchReceiver final : public Component, public TouchGate {
public:
    bool LetsTouchesIn() const override { return Enabled(); }
};

}  // namespace engine
