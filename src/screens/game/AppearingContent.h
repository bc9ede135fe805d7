#pragma once

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace screens {

/// A part of the game window that comes in once the board stands.
class IGameWindowContentShow {
public:
    virtual ~IGameWindowContentShow() = default;
    virtual void Prepare() = 0;  // hides it before the window is seen
    virtual engine::Tween AnimateAppear() = 0;
};

/// Lets its node pop in: it grows around its pivot.
class GameWindowAppearAnimatedElement final : public engine::Component, public IGameWindowContentShow {
public:
    void Prepare() override;
    engine::Tween AnimateAppear() override;
};

}  // namespace screens
