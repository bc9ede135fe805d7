#pragma once

#include "engine/scene/Node.h"

namespace engine {

/// A component that can keep touches away from its node and all below. It works while disabled, too.
class TouchGate {
public:
    virtual bool LetsTouchesIn() const = 0;

protected:
    ~TouchGate() = default;
};

/// The transparency of a node and all below it, and whether they take touches. Without effect while disabled.
class CanvasGroup final : public Component, public TouchGate {
public:
    void Fields(Visitor& visit);

    float Alpha = 1;           // applies to all below, too; at 0 nothing is drawn, but touches still count
    bool Interactable = true;  // if false, buttons can't be pressed, but look as before
    bool BlocksTouches = true;

    bool LetsTouchesIn() const override { return BlocksTouches || !Enabled(); }
};

}  // namespace engine
