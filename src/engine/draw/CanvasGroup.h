#pragma once

#include "engine/scene/Node.h"

namespace engine {

/// A component that can keep touches from its node and everything below. It is asked while disabled, too.
class TouchGate {
public:
    virtual bool LetsTouchesIn() const = 0;

protected:
    ~TouchGate() = default;
};

/// What a node and everything below it have in common. Disabled, it has no effect.
class CanvasGroup final : public Component, public TouchGate {
public:
    void Fields(Visitor& visit);

    float Alpha = 1;           // multiplies down; at 0 nothing is drawn but all is still hit
    bool Interactable = true;  // off: buttons can't be pressed and look as before
    bool BlocksTouches = true;

    bool LetsTouchesIn() const override { return BlocksTouches || !Enabled(); }
};

}  // namespace engine
