#pragma once

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace screens {

/// A part of the game window that appears after the board.
class IGameWindowContentShow {
public:
    virtual ~IGameWindowContentShow() = default;
    virtual void Prepare() = 0;  // hides the part before the window is seen
    virtual engine::Tween AnimateAppear() = 0;
};

/// Makes its node appear: the node grows from its middle.
class GameWindowAppearAnimatedElement final : public engine::Component, public IGameWindowContentShow {
public:
    void Prepare() override;
    engine::Tween AnimateAppear() override;
};

/// Makes its node appear by fading in, for parts that must not grow.
class GameWindowFadeInAnimatedElement final : public engine::Component, public IGameWindowContentShow {
public:
    void Prepare() override;
    engine::Tween AnimateAppear() override;
};

}  // namespace screens
